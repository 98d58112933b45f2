namespace Lexora.Framework.Tests;

public class ServiceTests : StageTest
{
    [Theory]
    [InlineData(true, false)]
    [InlineData(false, false)]
    [InlineData(true, true)]
    [InlineData(false, true)]
    public void A_start_waits_for_the_services_word(bool succeeds, bool onOtherThread)
    {
        var service = new Service();
        bool? answer = null;
        var thread = 0;
        async Task Boot()
        {
            answer = await service.Start();
            thread = Environment.CurrentManagedThreadId;
        }

        Boot().Forget();
        Run();
        Assert.Null(answer);

        if (onOtherThread)
        {
            var other = new Thread(() => service.Tell(succeeds));
            other.Start();
            other.Join();
        }
        else
        {
            service.Tell(succeeds);
        }

        Assert.Null(answer);
        Run();
        Assert.Equal(succeeds, answer);
        Assert.Equal(Environment.CurrentManagedThreadId, thread);
        Assert.Equal(0, service.Listeners);
    }

    [Fact]
    public void A_start_that_breaks_or_is_given_up_leaves_nobody_listening()
    {
        var end = new CancellationTokenSource();
        var (silent, broken) = (new Service(), new Service { Fault = new InvalidOperationException("broken") });
        var (waiting, failed) = (silent.Start(end.Token), broken.Start());
        end.Cancel();
        Run();

        Assert.True(waiting.IsCanceled);
        Assert.Same(broken.Fault, failed.Exception?.InnerException);
        Assert.Equal(0, silent.Listeners + broken.Listeners);
    }

    private sealed class Service : IService
    {
        public event Action? OnInitialized;

        public event Action? OnFailedToInitialize;

        public Exception? Fault { get; init; }

        public int Listeners =>
            (OnInitialized?.GetInvocationList().Length ?? 0) + (OnFailedToInitialize?.GetInvocationList().Length ?? 0);

        public void Initialize()
        {
            if (Fault != null)
            {
                throw Fault;
            }
        }

        public void Tell(bool succeeds) => (succeeds ? OnInitialized : OnFailedToInitialize)?.Invoke();
    }
}
