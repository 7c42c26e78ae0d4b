/*
 * Checks the game clock that TimeService derives from a server's answer and carries on with the
 * device's clock. Serve puts a canned web answer in place of the time function, Connect asks for
 * it, and the tests then read the clock. Time is driven by hand through Host.DeviceTime and
 * Host.Step. A jump of the device's clock, a bad answer or a missing game state must leave the
 * service uninitialized.
 */
using Larkmoor.Services;

namespace Larkmoor.Tests;

public sealed class TimeServiceTests : ClockTest
{
    private DateTime? server;

    private void Serve(string? answer = null)
    {
        ServiceClient.Addresses = Services.Games with { FunctionsAddress = "http://functions.localhost" };
        // The lambda reads the field at every request, so a test can change the server's time
        // between two connections. Without a set time the answer is the device's clock, in ticks.
        WebRequest.Serve("functions.localhost", _ => new WebAnswer(answer ?? (server ?? Host.DeviceTime).Ticks.ToString()));
    }

    [Fact]
    public void TheServersTimeGoesOnWithTheDevices()
    {
        server = new DateTime(2026, 5, 1, 12, 0, 0, DateTimeKind.Utc);
        Serve();
        Assert.True(Connect());
        var begin = TimeService.CurSystemTimeDTUTC;
        Assert.InRange(begin, server.Value, server.Value.AddSeconds(1));
        // The two clocks may differ by a time zone and no more, and zones reach at most 14 hours
        // from UTC.
        Assert.InRange((TimeService.CurSystemTimeDT - begin).TotalHours, -14, 14);  // although the device's date is months off
        Host.DeviceTime += TimeSpan.FromMilliseconds(9900);  // accepted from one frame to the next
        // Within a frame the time stands still, so the 9.9 seconds show up after the next step.
        Assert.Equal(begin, TimeService.CurSystemTimeDTUTC);
        Host.Step();
        Assert.InRange((TimeService.CurSystemTimeDTUTC - begin).TotalSeconds, 9.9, 10);
        Host.Step();
        Host.DeviceTime += TimeSpan.FromSeconds(30);  // nobody asks in between: this much has passed
        Host.Step(2);
        // 9.9 and 30 seconds make 39.9; the rest of the range is for the frames that were stepped.
        Assert.InRange((TimeService.CurSystemTimeDTUTC - begin).TotalSeconds, 39.9, 40.1);
        Assert.True(TimeService.Initialized);
    }

    [Fact]
    public void TheFirstServerTimeFixesASavesZone()
    {
        // The device's local time is 5:40 ahead of the server, which is rounded to a zone of 6
        // hours. When the server then goes back 4 hours, the zone has to stay at 6.
        server = Host.DeviceTime.ToLocalTime() - new TimeSpan(5, 40, 0);
        Serve();
        Assert.True(Connect());
        Assert.Equal(6, (TimeService.CurSystemTimeDT - TimeService.CurSystemTimeDTUTC).TotalHours);
        server -= TimeSpan.FromHours(4);
        Assert.True(Connect());
        Assert.Equal(6, (TimeService.CurSystemTimeDT - TimeService.CurSystemTimeDTUTC).TotalHours);
    }

    [Theory]
    [InlineData("soon")]
    [InlineData("")]
    [InlineData("12")]
    [InlineData("99999999999999999999999")]
    [InlineData("9223372036854775807")]
    public void WhatIsNoTimeIsAFailure(string answer)
    {
        // Two of these are numbers that fit a long: 12 ticks lie in the first moment of year 1,
        // and the largest long is beyond the last tick a DateTime can hold.
        Serve(answer);
        Assert.False(Connect());
        Assert.False(TimeService.Initialized);
    }

    [Fact]
    public void WithoutAGameStateTheServersTimeIsAFailure()
    {
        Serve();
        // The answer itself is good here, so the failure comes from the missing state. The logged
        // error must be taken, or the base fails the test at its end.
        CurrentGameState.Dispose();
        Assert.False(Connect());
        Assert.Equal(["Network time: CGS is not exists"], TakeErrors());
    }

    [Fact]
    public void ASilentServerIsAFailure()
    {
        Services.Faults.Set("GetTime", FaultKind.Delay, ServiceFaults.Forever);
        Assert.False(Connect());
    }

    [Fact]
    public void ASetDeviceClockFreezesTheGameUntilTheServerHasAnswered()
    {
        Serve();
        Assert.True(Connect());
        // A scale other than 1 tells giving back the old speed from merely setting the normal one.
        Clock.Scale = 0.5f;
        _ = TimeService.CurSystemTime;
        // Fixes the server's time before the jump; otherwise Serve would answer with the moved
        // device clock.
        server = Host.DeviceTime;
        Host.DeviceTime += TimeSpan.FromDays(3);
        Host.Step();
        _ = TimeService.CurSystemTime;
        Assert.Equal((0, false), (Clock.Scale, TimeService.Initialized));
        TimeService.ReInit();  // the second one finds the game frozen already

        Assert.True(Host.StepUntil(() => TimeService.Initialized, 10));
        // The second start found a scale of 0, yet the game must get back the 0.5 from before the
        // freeze.
        Assert.Equal(0.5f, Clock.Scale);
        Assert.InRange((TimeService.CurSystemTimeDTUTC - server.Value).TotalSeconds, 0, 1);

        Clock.Scale = 0;  // a pause of the game's own
        TimeService.ReInit();
        Assert.True(Host.StepUntil(() => TimeService.Initialized, 10));
        Assert.Equal(0, Clock.Scale);
    }

    [Fact]
    public void ClosedHandlesCancelTheAnswer()
    {
        Serve();
        var handle = TimeService.Init(true, (_, _) => Assert.Fail());
        Assert.True(GlobalHandles.IsHandleActive(handle));
        // No frame has run since Init, so the answer is still on its way, and the callback would
        // fail the test if it came.
        GlobalHandles.CloseHandle(handle);
        Host.Step(5);
        Assert.False(TimeService.Initialized);
    }

    [Theory]
    [InlineData(4, 4)]   // a Monday
    [InlineData(10, 4)]  // a Sunday
    [InlineData(12, 11)]
    public void WeeksBeginOnMonday(int day, int monday)
    {
        // May 4, 2026 is a Monday. DayOfWeek counts Sunday as 0, so the 10th is the case where
        // plain subtraction would miss the 4th. The 20 hours check that the result is cut to
        // midnight.
        server = new DateTime(2026, 5, day, 20, 0, 0, DateTimeKind.Utc);
        Serve();
        Assert.True(Connect());
        Assert.Equal(new DateTime(2026, 5, monday), TimeService.GetLastUtcMonday());
    }
}
