using Newtonsoft.Json;

namespace Larkmoor.Frame;

/// <summary>
/// A named countdown on the game's clock, not on frame time. A saved one goes on while the game is closed; its handlers and links are not
/// saved, so whoever owns it looks it up by name and takes a missing one for finished.
/// </summary>
[JsonObject(MemberSerialization.OptIn)]
public sealed class Timer
{
    private const long Unset = -1;

    /// <summary>Raised once when the time has run out.</summary>
    public event Action<Timer>? OnTimerFinished;
    public event Action<Timer>? OnTick;

    [JsonProperty] private string name = "";
    [JsonProperty] private bool started, paused;
    [JsonProperty] private long durationTime, remainingTime;
    [JsonProperty] private long tickInterval = 1000;
    [JsonProperty] private long prevTime;  // of the last advance; 0 before the first

    private long prevInterval, correctedTickInterval = Unset;
    private bool correctionIsActive, needResume;
    private List<DataNode> linkedModels = [];

    public Timer() { }
    public Timer(string name, long durationMs) : this(name, durationMs, 0) { }
    public Timer(string name, float durationSec) : this(name, durationSec, 0) { }

    /// <param name="offsetMs">What counts as elapsed already.</param>
    public Timer(string name, long durationMs, long offsetMs) => (this.name, durationTime, remainingTime) = (name, durationMs + offsetMs, durationMs);
    public Timer(string name, float durationSec, float offsetSec) =>
        (this.name, durationTime, remainingTime) = (name, (long)((durationSec + offsetSec) * 1000), (long)(durationSec * 1000));

    /// <summary>A longer countdown in place of another, with the same models.</summary>
    public Timer(Timer source, float extraSec)
    {
        (name, started, paused, tickInterval) = (source.name, source.started, source.paused, source.tickInterval);
        (DontSave, needResume, linkedModels) = (source.DontSave, source.needResume, source.linkedModels);
        remainingTime = (long)(extraSec * 1000);
        durationTime = remainingTime + source.durationTime;
    }

    /// <summary>Of timers that run, one at most has a name.</summary>
    public string Name { get => name; set => name = value; }
    public bool Started => started;
    public bool Paused => paused;

    /// <summary>Stands still, and nobody has asked it to go on.</summary>
    internal bool IsHeld => paused && !needResume;

    public bool IsFinished => started && remainingTime < 1;
    public bool IsDestroyed { get; private set; }

    /// <summary>Keeps it out of the save.</summary>
    public bool DontSave { get; set; }

    /// <summary>Milliseconds between ticks; 0 for none.</summary>
    public long TickInterval { get => tickInterval; set => tickInterval = value; }

    public long RemainingTimeMs => remainingTime;
    public float RemainingTimeSec => remainingTime / 1000f;
    public long CurTimeMs => durationTime - remainingTime;
    public float CurTimeSec => DurationSec - RemainingTimeSec;

    /// <summary>The share that is left: 1 at the start, 0 at the end.</summary>
    public float Progress => RemainingTimeSec / DurationSec;
    public float InvProgress => 1 - Progress;

    /// <summary>
    /// A longer duration keeps the remaining share. A shorter one starts anew with all of it left, and is ignored when more than that has
    /// elapsed.
    /// </summary>
    public long DurationMs
    {
        get => durationTime;
        set
        {
            if (value >= durationTime) (remainingTime, durationTime) = ((long)(Progress * value), value);
            else if (value >= CurTimeMs) remainingTime = durationTime = value;
            prevInterval = 0;
        }
    }

    public float DurationSec { get => durationTime / 1000f; set => DurationMs = (long)(value * 1000); }

    /// <summary>Adds time, or takes some off; what has elapsed stays as it is.</summary>
    public void Prolong(float seconds)
    {
        var added = (long)(seconds * 1000);
        (durationTime, remainingTime, prevInterval) = (durationTime + added, remainingTime + added, 0);
    }

    /// <summary>Begins the countdown.</summary>
    /// <returns>What a model needs to find it again; none when nothing runs now, since the time is up or the name was taken.</returns>
    public TimerLinkData? Start()
    {
        IsDestroyed = correctionIsActive = false;
        started = true;
        correctedTickInterval = Unset;
        if (TimersController.Instance.GetTimer(name) is not null) Stop(false);
        else if (TimersController.Instance.AddTimer(this)) return new TimerLinkData(name);
        else Stop(true);
        return null;
    }

    /// <summary>Ends it and drops its handlers. It can be started again.</summary>
    public void Stop(bool fireCompleteEvent)
    {
        if (!IsDestroyed)
        {
            if (TimersController.IsExist) TimersController.Instance.RemoveTimer(name);
            foreach (var model in linkedModels) model.RemoveLinkedTimer(name);
            linkedModels.Clear();
            if (fireCompleteEvent) RaiseFinished();
        }
        started = correctionIsActive = false;
        IsDestroyed = true;
        correctedTickInterval = Unset;
        Dispose();
    }

    public void Pause() => (paused, needResume) = (true, false);

    /// <summary>Takes effect with the next frame, which does not count yet.</summary>
    public void UnPause() => needResume |= paused;

    /// <summary>Drops all handlers.</summary>
    public void Dispose() => OnTick = OnTimerFinished = null;

    /// <summary>Has a model forget its link when the timer ends.</summary>
    public void LinkWithModel(DataNode model)
    {
        if (!linkedModels.Contains(model)) linkedModels.Add(model);
    }

    public bool Advance(float seconds)
    {
        remainingTime -= (long)(seconds * 1000);
        return Advance();
    }

    /// <summary>Counts what has passed on the game's clock; true when the time is up.</summary>
    public bool Advance()
    {
        if (!started) return false;
        var now = TimeService.CurSystemTime;
        var elapsed = prevTime == 0 ? 0 : now - prevTime;
        prevTime = now;
        if (paused)
        {
            if (needResume) paused = needResume = false;
            return false;
        }
        remainingTime -= elapsed;
        if (remainingTime > durationTime) remainingTime = 0;  // the clock went back further than this timer has run
        if (remainingTime < 1) return true;
        if (tickInterval != 0) Tick();
        return IsFinished;
    }

    /// <summary>Distances take turns: a full interval, then the rest to a whole multiple of it, so the seconds shown do not drift.</summary>
    private void Tick()
    {
        if (correctedTickInterval == Unset) (correctedTickInterval, correctionIsActive) = (tickInterval, false);
        if (prevInterval == 0)
        {
            prevInterval = remainingTime;
            RaiseTick();
        }
        if (prevInterval - remainingTime < correctedTickInterval) return;
        correctedTickInterval = correctionIsActive ? tickInterval : remainingTime % tickInterval;
        correctionIsActive = !correctionIsActive;
        RaiseTick();
        prevInterval = remainingTime;
    }

    private void RaiseTick()
    {
        try { OnTick?.Invoke(this); }
        catch (Exception e) { Log.Error($"Failed to invoke OnTick callback from timer {name}:{e.Message}"); }
    }

    private void RaiseFinished()
    {
        try { OnTimerFinished?.Invoke(this); }
        catch (Exception e) { Log.Error($"Failed to invoke OnTimerFinished callback from timer {name}:{e.Message} at {e.StackTrace}"); }
    }

    public string GetRemainingTimeString(bool hours, bool minutes) => GetTimeString(remainingTime, hours, minutes);
    public string GetCurTimeString(bool hours) => GetTimeString(CurTimeMs, hours, true);

    /// <summary>"01:02:03", "62:03" without hours, "3723" without minutes. Seconds are rounded, but never up into the minutes.</summary>
    public static string GetTimeString(long timeMs, bool hours, bool minutes)
    {
        try
        {
            var span = TimeSpan.FromMilliseconds(timeMs);
            var rest = (int)Math.Round(span.Milliseconds / 1000.0);
            if (!minutes) return Text($"{(long)span.TotalSeconds + rest:d2}");
            var seconds = Math.Min(span.Seconds + rest, 59);
            return hours ? Text($"{span.Days * 24 + span.Hours:d2}:{span.Minutes:d2}:{seconds:d2}") : Text($"{(long)span.TotalMinutes:d2}:{seconds:d2}");
        }
        catch (Exception e)
        {
            Log.Error($"Failed to format time string: {e.Message}");
            return "";
        }
    }

    public string GetRemainingTimeStringUseFormat(string format) => Remaining.ToString(format, TimeService.DefaultCulture);
    public string GetCurTimeStringUseFormat(string format) => GetTimeStringUseFormat(CurTimeSec, format);
    public static string GetTimeStringUseFormat(float seconds, string format) =>
        DateTime.MinValue.AddSeconds(seconds).ToString(format, TimeService.DefaultCulture);

    /// <summary>"2 d 3 h" with more than a day left, else "3h 05 m".</summary>
    public string GetRemainingTimeStringWithDaysOrHours() => Remaining.TotalDays > 1
        ? Text($"{Remaining:%d} {Word("Day")} {Remaining:%h} {Word("Hour")}")
        : Text($"{Remaining:%h}{Word("Hour")} {Remaining:mm} {Word("Minute")}");

    private TimeSpan Remaining => TimeSpan.FromMilliseconds(remainingTime);

    private static string Word(string unit) => LocalizationManager.GetLocalizedString($"ID_Text_{unit}", true);
    private static string Text(FormattableString text) => text.ToString(TimeService.DefaultCulture);
}

/// <summary>By which a model finds its timer again after the game was closed.</summary>
[JsonObject(MemberSerialization.OptIn)]
[TypeTag("TimerLink")]
public sealed class TimerLinkData
{
    public const string DataTypeName = "TimerLink";

    [JsonProperty] private string timerName = "";

    public TimerLinkData() { }
    public TimerLinkData(string name) => timerName = name;

    public string TimerName { get => timerName; set => timerName = value; }

    /// <summary>Subscribes to the timer; false, and the link is empty, when it does not run any more.</summary>
    public bool Link(Action<Timer>? onFinished, Action<Timer>? onTick)
    {
        if (TimersController.Instance.GetTimer(timerName) is not { } timer)
        {
            timerName = "";
            return false;
        }
        timer.OnTimerFinished += onFinished;
        timer.OnTick += onTick;
        return true;
    }
}
