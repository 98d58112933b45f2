/*
 * Checks the Start call that turns a service's success and failure events into an awaitable
 * result. The nested Service raises no event on its own, so a test decides when Report does it and
 * from which thread. The number of attached handlers shows whether Start has cleaned up after
 * success, failure, cancellation or an exception.
 */
namespace Lexora.Framework.Tests;

public class ServiceTests : StageTest
{
    [Theory]
    [InlineData(true, false)]
    [InlineData(false, false)]
    [InlineData(true, true)]
    [InlineData(false, true)]
    public void Starting_a_service_waits_until_the_service_reports_success_or_failure(bool succeeds, bool onOtherThread)
    {
        var service = new Service();
        bool? result = null;
        var thread = 0;
        async Task Boot()
        {
            result = await service.Start();
            thread = Environment.CurrentManagedThreadId;
        }

        Boot().Forget();
        Run();
        Assert.Null(result);

        if (onOtherThread)
        {
            var other = new Thread(() => service.Report(succeeds));
            other.Start();
            other.Join();
        }
        else
        {
            service.Report(succeeds);
        }

        // The report has been made by now, even on the other thread because of Join. The awaiting
        // code continues only in Run, and therefore on the thread of the test.
        Assert.Null(result);
        Run();
        Assert.Equal(succeeds, result);
        Assert.Equal(Environment.CurrentManagedThreadId, thread);
        Assert.Equal(0, service.Listeners);
    }

    [Fact]
    public void Failed_or_canceled_service_start_removes_its_event_handlers()
    {
        var end = new CancellationTokenSource();
        var silent = new Service();
        var broken = new Service { Fault = new InvalidOperationException("broken") };
        var waiting = silent.Start(end.Token);
        var failed = broken.Start();
        end.Cancel();
        Run();

        Assert.True(waiting.IsCanceled);
        // A task wraps its exception in an AggregateException, so the fault is the inner one.
        Assert.Same(broken.Fault, failed.Exception?.InnerException);
        Assert.Equal(0, silent.Listeners + broken.Listeners);
    }

    private sealed class Service : IService
    {
        public event Action? OnInitialized;

        public event Action? OnFailedToInitialize;

        public Exception? Fault { get; init; }

        /// <summary>
        /// An event without handlers is null and counts as 0.
        /// </summary>
        public int Listeners =>
            (OnInitialized?.GetInvocationList().Length ?? 0) + (OnFailedToInitialize?.GetInvocationList().Length ?? 0);

        public void Initialize()
        {
            if (Fault != null)
            {
                throw Fault;
            }
        }

        public void Report(bool succeeds) => (succeeds ? OnInitialized : OnFailedToInitialize)?.Invoke();
    }
}
