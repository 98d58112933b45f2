namespace Lexora.Framework.Tests;

public class EventManagerTests : StageTest
{
    private readonly List<string> lines = [];

    private static EventManager Bus => EventManager.Instance;

    [Fact]
    public void Observers_hear_in_the_order_in_which_they_came_even_past_a_failing_one()
    {
        Bus.Subscribe(new Ear("first", Told));
        Bus.Subscribe(new Ear("second", Told) { WhenHeard = () => throw new InvalidOperationException("no ink") });
        Bus.Subscribe(new Ear("third", Told));

        Bus.Notify(new Rang(7));

        Assert.Equal(["first 7", "second 7", "third 7"], Told);
        Assert.StartsWith("[Subject] Error notifying observer Ear for Rang event: no ink", Assert.Single(TakeErrors()));
    }

    [Fact]
    public void Who_comes_or_goes_during_a_notify_counts_from_the_next_one()
    {
        var leaving = new Ear("leaving", Told);
        var coming = new Ear("coming", Told);
        var lobbyButton = new Ear("door", Told);
        lobbyButton.WhenHeard = () =>
        {
            lobbyButton.WhenHeard = null;
            Bus.Unsubscribe(leaving);
            Bus.Subscribe(coming);
            Bus.Notify(new Rang(2));
        };
        Bus.Subscribe(lobbyButton);
        Bus.Subscribe(leaving);

        Bus.Notify(new Rang(1));

        Assert.Equal(["door 1", "door 2", "coming 2", "leaving 1"], Told);
    }

    [Fact]
    public void A_component_hears_of_all_that_it_handles_from_just_before_it_is_enabled_until_just_before_it_is_disabled()
    {
        var porter = new Porter(Told);
        Stage.Root.Add(new SceneObject { porter });
        Bus.Notify(new Rang(1));
        porter.Enabled = false;
        Bus.Notify(new Rang(2));
        porter.Enabled = true;
        porter.Object.DestroyNow();
        Bus.Notify(new Knocked());

        Assert.Equal(["knocked", "rang 1", "knocked"], Told);
    }

    [Fact]
    public void Who_hears_at_its_own_times_comes_and_goes_itself()
    {
        var guard = new NightGuard(Told);
        Stage.Root.Add(new SceneObject { guard });
        Bus.Notify(new Knocked());
        Bus.SubscribeAll(guard);
        guard.Enabled = false;
        Bus.Notify(new Knocked());
        Bus.UnsubscribeAll(guard);
        Bus.Notify(new Knocked());

        Assert.Equal(["woken"], Told);
    }

    [Fact]
    public void The_log_tells_of_observers_that_come_twice_or_are_missing()
    {
        var ear = new Ear("ear", Told);
        Bus.Subscribe(ear);
        Log.LineWritten += Keep;
        Bus.Subscribe(ear);
        Bus.Unsubscribe(ear);
        Bus.Unsubscribe(ear);
        Bus.Notify(new Rang(1));
        Bus.ClearSubscribers<Rang>();
        Bus.Notify(new Rang(1));
        Log.LineWritten -= Keep;

        Assert.Empty(Told);
        Assert.Equal(
            [
                "Warning [Subject] Observer already registered for Rang events",
                "Info [Subject] Unregistered observer for Rang events. Remaining observers: 0",
                "Info [EventManager] Unsubscribed observer from Rang events",
                "Warning [Subject] Observer was not registered for Rang events",
                "Info [EventManager] Unsubscribed observer from Rang events",
                "Warning [Subject] No observers to notify for Rang event",
                "Info [EventManager] Notified subscribers of Rang event",
                "Info [Subject] Cleared 0 observers for Rang events",
                "Info [EventManager] Cleared all subscribers for Rang",
            ],
            lines
        );
    }

    [Fact]
    public void A_notify_costs_no_memory_while_the_log_is_off()
    {
        Bus.Subscribe(new Counter());
        Log.Enabled = false;
        try
        {
            Bus.Notify(new Rang(1));
            var before = GC.GetAllocatedBytesForCurrentThread();
            for (var i = 0; i < 1000; i++)
            {
                Bus.Notify(new Rang(i));
            }

            Assert.Equal(before, GC.GetAllocatedBytesForCurrentThread());
        }
        finally
        {
            Log.Enabled = true;
        }
    }

    private void Keep(LogLevel level, string line) => lines.Add($"{level} {line}");

    private record struct Rang(int Times);

    private record struct Knocked;

    /// <summary>Is told of a knock as it comes, and of one as it goes.</summary>
    private sealed class Porter(List<string> received) : Component, IEventObserver<Rang>, IEventObserver<Knocked>
    {
        public void OnNotify(Rang rang) => received.Add($"rang {rang.Times}");

        public void OnNotify(Knocked knocked) => received.Add("knocked");

        protected override void OnEnabled() => Bus.Notify(new Knocked());

        protected override void OnDisabled() => Bus.Notify(new Knocked());
    }

    private sealed class NightGuard(List<string> received) : Component, IEventObserver<Knocked>, IManualEventObserver
    {
        public void OnNotify(Knocked knocked) => received.Add("woken");
    }

    private sealed class Ear(string name, List<string> received) : IEventObserver<Rang>
    {
        public Action? WhenHeard { get; set; }

        public void OnNotify(Rang eventData)
        {
            received.Add($"{name} {eventData.Times}");
            WhenHeard?.Invoke();
        }
    }

    private sealed class Counter : IEventObserver<Rang>
    {
        private int sum;

        public void OnNotify(Rang eventData) => sum += eventData.Times;
    }
}
