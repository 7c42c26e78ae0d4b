/*
 * Joins the widgets of a scene to AudioManager and OptionsData. WhenStarted copies the options
 * into the toggles and bars, fills the list of sounds and makes one button for each playlist and
 * each level with an id above zero. After that the handlers pass clicks and changes straight on,
 * and EachFrame writes the two labels anew about five times a second. SoundRow is one line of the
 * list: Show fills it, and a click plays what its labels name.
 */
using System.Text;

namespace Larkmoor.Utilities;

/// <summary>Lets developers hear every sound, see what plays where, and steer the music, also from place to place: F4 opens and closes it.</summary>
public sealed class SoundBoard : SceneComponent
{
    private const float Refresh = 0.2f;
    private const int Lines = 22;
    private readonly StringBuilder text = new();

    public RowList? Sounds;
    public UILabel? Busy, Playing;
    public SceneObject? Lists, Places, Entry;
    public Toggle? Music, Effects;
    public ProgressBar? MusicVolume, EffectsVolume;

    /// <summary>
    /// The row number is the index here, so this must be filled before Sounds.Count is set and must
    /// keep its order while rows can still be shown.
    /// </summary>
    private List<(string Group, string Name)> names = [];
    private float refreshIn;

    private static AudioManager Manager => InstancesManager.AudioManager!;
    private static AudioManager.Playlist List => Manager.CurrentPlayList;

    public void OnCloseClick() => DeveloperOverlay.Toggle("SoundBoard");
    public void OnPrevClick() => List.Prev();
    public void OnNextClick() => List.Next();
    public void OnPauseClick() => List.Pause();
    public void OnStopClick() => List.Stop();

    public void OnPlayClick()
    {
        // Play is called from any state but Playing, so a click while the list already runs
        // changes nothing.
        if (List.State != AudioManager.Playlist.PlaylistState.Playing) List.Play();
    }

    public void OnJingleClick() => Manager.PlayMusicInterruptive(Manager.GetSound("Effects", "win_ho"), false, 0, 0, resumePreviousMusic: true);
    public void OnMusicChange(bool on) => OptionsData.Instance.MusicEnabled = on;
    public void OnEffectsChange(bool on) => OptionsData.Instance.SoundEnabled = on;
    public void OnMusicVolumeChange(float volume) => OptionsData.Instance.MusicVolume = volume;
    public void OnEffectsVolumeChange(float volume) => OptionsData.Instance.SoundVolume = volume;

    protected override void WhenStarted()
    {
        // The widgets take the options once, here. They do not follow changes that are made
        // elsewhere while the board is open.
        var options = OptionsData.Instance;
        (Music!.Value, Effects!.Value, MusicVolume!.Value, EffectsVolume!.Value) = (options.MusicEnabled, options.SoundEnabled, options.MusicVolume, options.SoundVolume);
        names = [.. Manager.GetNames().SelectMany(group => group.Value.Select(name => (group.Key, name)))];
        // Added before Count is set, so that rows which appear because of the count already find
        // their handler.
        Sounds!.RowShown += (row, i) => row.Get<SoundRow>()!.Show(names[i].Group, names[i].Name);
        Sounds.Count = names.Count;
        // List and the playlist are both looked up at the click, so the button acts on what is
        // current then and not on what was current at the start.
        foreach (var name in Manager.PlaylistContainer.GetPlaylists()) AddEntry(Lists!, name, () => List.ChangePlaylist(Manager.PlaylistContainer.GetPlaylist(name)!));
        foreach (var level in InstancesManager.LevelsManager!.Levels)
            if (level.id > 0) AddEntry(Places!, level.ShortName, () => InstancesManager.LevelsManager!.GoTo(level.ShortName));
    }

    protected override void EachFrame()
    {
        // Starts at zero, so the first frame already fills the labels.
        if ((refreshIn -= Clock.RealDelta) > 0) return;
        refreshIn = Refresh;
        var track = List.CurPlaying.Reference;
        Playing!.Text = $"{(List.Name.Length > 0 ? List.Name : "None")}: {List.State}\n{(track is null ? "Silence" : $"{track.Sound?.name}, {track.Source.Seconds:0} s")}";
        text.Clear();
        // Counted up only for items that are alive, since && stops before lines++ for the others.
        // Dead ones therefore take no place among the 22 lines.
        var lines = 0;
        foreach (var item in SoundObject.Pool)
            if (item.IsAlive && lines++ < Lines) text.Append($"{item.ID}  {item.Sound?.name}: {item.State}, {item.Source.Volume * 100:0} %{(item.Source.Mute ? ", muted" : "")}\n");
        Busy!.Text = text.ToString();
    }

    /// <summary>
    /// Entry serves as the pattern. The copy is switched on, so Entry itself may stay hidden.
    /// </summary>
    private void AddEntry(SceneObject to, string name, Action action)
    {
        var button = SceneObject.Copy(Entry!, to);
        (button.Name, button.Active) = ("to " + name, true);
        button.GetBelow<UILabel>()!.Text = name;
        button.Get<Button>()!.Clicks.Add(action);
    }
}

/// <summary>A sound of the board.</summary>
public sealed class SoundRow : SceneComponent
{
    public UILabel? Title, Group;

    /// <summary>
    /// The labels are also the row's memory: OnRowClick reads group and name back from them.
    /// Shortening or translating the shown text would make it ask for another sound.
    /// </summary>
    public void Show(string group, string name) => (Group!.Text, Title!.Text, SceneObject.Name) = (group, name, name);
    public void OnRowClick() => InstancesManager.AudioManager?.PlaySoundInGroup(Group!.Text, Title!.Text);
}
