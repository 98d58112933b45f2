/*
 * Tests how `EventManager` delivers events to observers and how components are subscribed along
 * with their enabled state. Observers append what they get to `Received`, so the expected lists
 * show both who was notified and in which order. The bus is one shared instance, and some tests
 * also change static log settings, which they have to put back.
 */
namespace Lexora.Framework.Tests;

public class EventManagerTests : StageTest
{
    /// <summary>
    /// Filled by `Keep` and separate from `Received`, which must stay empty in the test that reads
    /// the log.
    /// </summary>
    private readonly List<string> lines = [];

    private static EventManager Bus => EventManager.Instance;

    [Fact]
    public void Event_observers_are_notified_in_order_of_subscription_even_if_one_throws()
    {
        Bus.Subscribe(new RecordingObserver("first", Received));
        Bus.Subscribe(
            new RecordingObserver("second", Received)
            {
                WhenNotified = () => throw new InvalidOperationException("no ink"),
            }
        );
        Bus.Subscribe(new RecordingObserver("third", Received));

        Bus.Notify(new RingEvent(7));

        Assert.Equal(["first 7", "second 7", "third 7"], Received);
        // The failure of the second observer becomes one logged error and doesn't reach the caller
        // of `Notify`.
        Assert.StartsWith(
            "[Subject] Error notifying observer RecordingObserver for RingEvent event: no ink",
            Assert.Single(TakeErrors())
        );
    }

    [Fact]
    public void Event_subscriptions_changed_during_a_notification_apply_from_the_next_notification()
    {
        var leaving = new RecordingObserver("leaving", Received);
        var joining = new RecordingObserver("joining", Received);
        var changing = new RecordingObserver("changing", Received);
        changing.WhenNotified = () =>
        {
            // Without this, the nested `Notify` below would call this action again without end.
            changing.WhenNotified = null;
            Bus.Unsubscribe(leaving);
            Bus.Subscribe(joining);
            Bus.Notify(new RingEvent(2));
        };
        Bus.Subscribe(changing);
        Bus.Subscribe(leaving);

        Bus.Notify(new RingEvent(1));

        // The nested notification uses the changed list, so 2 reaches "joining" but not "leaving".
        // The outer one goes on with the list it began with, so "leaving" still gets 1 afterwards
        // and "joining" doesn't.
        Assert.Equal(["changing 1", "changing 2", "joining 2", "leaving 1"], Received);
    }

    [Fact]
    public void Component_is_subscribed_to_events_before_OnEnabled_and_unsubscribed_before_OnDisabled()
    {
        var observer = new SelfNotifyingObserver(Received);
        Stage.Root.Add(new SceneObject { observer });
        Bus.Notify(new RingEvent(1));
        observer.Enabled = false;
        Bus.Notify(new RingEvent(2));
        observer.Enabled = true;
        observer.Object.DestroyNow();
        Bus.Notify(new KnockEvent());

        // Both knocks come from `OnEnabled`. Those sent by `OnDisabled`, the ring 2 and the last
        // knock arrive while the observer is unsubscribed.
        Assert.Equal(["knock", "ring 1", "knock"], Received);
    }

    [Fact]
    public void Event_observer_marked_as_manual_is_not_subscribed_automatically()
    {
        var observer = new ManualObserver(Received);
        Stage.Root.Add(new SceneObject { observer });
        Bus.Notify(new KnockEvent());
        Bus.SubscribeAll(observer);
        // Disabling doesn't end a manual subscription. The next knock is the one that is received,
        // as the first came before `SubscribeAll` and the last after `UnsubscribeAll`.
        observer.Enabled = false;
        Bus.Notify(new KnockEvent());
        Bus.UnsubscribeAll(observer);
        Bus.Notify(new KnockEvent());

        Assert.Equal(["knock"], Received);
    }

    [Fact]
    public void Subscribing_to_an_event_twice_or_unsubscribing_twice_is_logged()
    {
        var observer = new RecordingObserver("observer", Received);
        Bus.Subscribe(observer);
        // Starts listening after the first subscription, so that its log lines aren't among the
        // expected ones.
        Log.LineWritten += Keep;
        // The repeated subscription only gives a warning. It isn't counted, as a single
        // `Unsubscribe` leaves 0 observers.
        Bus.Subscribe(observer);
        Bus.Unsubscribe(observer);
        Bus.Unsubscribe(observer);
        Bus.Notify(new RingEvent(1));
        Bus.ClearSubscribers<RingEvent>();
        Bus.Notify(new RingEvent(1));
        // `LineWritten` is static and would otherwise keep this test object and go on filling its
        // list.
        Log.LineWritten -= Keep;

        Assert.Empty(Received);
        Assert.Equal(
            [
                "Warning [Subject] Observer already registered for RingEvent events",
                "Detail [Subject] Unregistered observer for RingEvent events. Remaining observers: 0",
                "Detail [EventManager] Unsubscribed observer from RingEvent events",
                "Warning [Subject] Observer was not registered for RingEvent events",
                "Detail [EventManager] Unsubscribed observer from RingEvent events",
                "Warning [Subject] No observers to notify for RingEvent event",
                "Detail [EventManager] Notified subscribers of RingEvent event",
                "Info [Subject] Cleared 0 observers for RingEvent events",
                "Info [EventManager] Cleared all subscribers for RingEvent",
            ],
            lines
        );
    }

    [Fact]
    public void Raising_an_event_allocates_no_memory_while_the_log_is_disabled()
    {
        // `RecordingObserver` can't be used here, because its strings and its growing list
        // allocate memory.
        Bus.Subscribe(new CountingObserver());
        Log.Enabled = false;
        try
        {
            // The first call may allocate memory once, for example for static data, so it is made
            // before measuring.
            Bus.Notify(new RingEvent(1));
            // Counts the current thread only, so tests running on other threads don't disturb the
            // result.
            var before = GC.GetAllocatedBytesForCurrentThread();
            for (var i = 0; i < 1000; i++)
            {
                Bus.Notify(new RingEvent(i));
            }

            Assert.Equal(before, GC.GetAllocatedBytesForCurrentThread());
        }
        finally
        {
            // The switch is static, so it has to be restored even if the assertion fails.
            Log.Enabled = true;
        }
    }

    private void Keep(LogLevel level, string line) => lines.Add($"{level} {line}");

    /// <summary>
    /// Being a struct, an event needs no heap memory unless it is boxed, which the allocation test
    /// would notice.
    /// </summary>
    private record struct RingEvent(int Times);

    private record struct KnockEvent;

    /// <summary>Sends an event while it is being enabled, and one while it is being disabled.</summary>
    private sealed class SelfNotifyingObserver(List<string> received)
        : Component,
            IEventObserver<RingEvent>,
            IEventObserver<KnockEvent>
    {
        public void OnNotify(RingEvent ring) => received.Add($"ring {ring.Times}");

        public void OnNotify(KnockEvent knock) => received.Add("knock");

        protected override void OnEnabled() => Bus.Notify(new KnockEvent());

        protected override void OnDisabled() => Bus.Notify(new KnockEvent());
    }

    private sealed class ManualObserver(List<string> received)
        : Component,
            IEventObserver<KnockEvent>,
            IManualEventObserver
    {
        public void OnNotify(KnockEvent knock) => received.Add("knock");
    }

    /// <summary>
    /// Records the event before running `WhenNotified`, so an observer that throws or sends further
    /// events is still listed at its own place.
    /// </summary>
    private sealed class RecordingObserver(string name, List<string> received) : IEventObserver<RingEvent>
    {
        public Action? WhenNotified { get; set; }

        public void OnNotify(RingEvent eventData)
        {
            received.Add($"{name} {eventData.Times}");
            WhenNotified?.Invoke();
        }
    }

    private sealed class CountingObserver : IEventObserver<RingEvent>
    {
        private int sum;

        public void OnNotify(RingEvent eventData) => sum += eventData.Times;
    }
}
