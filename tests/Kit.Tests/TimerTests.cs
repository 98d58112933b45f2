/*
 * Checks the texts and end events of two timer components against the clock of the test stage. Add
 * places a timer above a child object that holds the shared label, and the tests initialize the
 * timer afterwards. They then let time pass with Run and read the label, while end events are
 * collected in Received.
 */
namespace Lexora.Kit.Tests;

public sealed class TimerTests : StageTest
{
    private readonly Label text = new();

    public TimerTests() => TimeExtensions.Initialize("d", "h", "m", "s");

    [Fact]
    public void Countdown_shows_every_second_and_completes_once()
    {
        var countdown = new VexCountdownTimer();
        countdown.OnCompleted += () => Received.Add("ended");
        Add(countdown);
        countdown.Initialize(KitHost.Now().AddSeconds(62));
        // Starts with the text set by Initialize, because the loop records changes alone.
        var shown = new List<string> { text.Text };
        for (var frame = 0; frame < 64 * 60; frame++)
        {
            Run();
            if (shown[^1] != text.Text)
            {
                shown.Add(text.Text);
            }
        }

        Assert.Equal(["1m 2s", "1m 1s", "1m 0s", "59s", "58s"], shown[..5]);
        // 62 down to 0 makes 63 texts; a skipped second or a jump back would alter the count.
        Assert.Equal(63, shown.Count);
        Assert.Equal(["ended"], Received);
        Assert.False(countdown.IsRunning);
    }

    [Fact]
    public void Countdown_shows_the_correct_time_after_being_hidden_or_paused()
    {
        var countdown = new VexCountdownTimer();
        Add(countdown);
        countdown.Initialize(KitHost.Now().AddSeconds(90));
        countdown.Object.Active = false;
        Run(30);
        Assert.Equal("1m 30s", text.Text);
        countdown.Object.Active = true;
        // No Run comes before this check: activation itself must refresh the text.
        Assert.Equal("59s", text.Text);

        countdown.Pause();
        Run(10);
        countdown.Resume();
        // Pausing doesn't move the end time, so the 10 paused seconds are missing from the 59.
        Assert.Equal("49s", text.Text);
        countdown.StopTimer();
        Run(100);
        Assert.Equal("0s", text.Text);
    }

    /// <summary>
    /// With a single component, the day is folded into the hours: 24 + 3 = 27h.
    /// </summary>
    [Theory]
    [InlineData(true, 2, "1d 3h")]
    [InlineData(true, 1, "27h")]
    [InlineData(false, 2, "27:05:09")]
    public void Timer_text_follows_its_format_options(bool isAuto, int count, string written)
    {
        var timer = new VexTimer { Auto = isAuto, ComponentCount = count };
        Add(timer);
        timer.Initialize(static () => new(27, 5, 9));
        Assert.Equal(written, text.Text);
    }

    [Fact]
    public void Timer_raises_its_end_event_when_its_time_runs_out_but_not_if_it_starts_at_zero()
    {
        // The timer's callback captures this variable, so each assignment below changes the
        // remaining time it reports.
        var left = TimeSpan.Zero;
        var timer = new VexTimer { OnTimerEnd = () => Received.Add("ended") };
        Add(timer);
        timer.Initialize(() => left);
        Run(2);
        Assert.Empty(Received);

        left = TimeSpan.FromSeconds(1);
        Run(2);
        left = TimeSpan.FromSeconds(-1);
        Run(3);
        Assert.Equal(["ended"], Received);
        Assert.Equal("00:00:00", text.Text);
    }

    private void Add(Component timer)
    {
        Stage.Root.Add(
            new SceneObject("Timer")
            {
                timer,
                new VexMultipleTextLocally(),
                new SceneObject("Text") { text, new LocallyTmpUiText() },
            }
        );
        Run();
    }
}
