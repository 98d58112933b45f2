/*
 * Checks on which context an awaited platform call continues. CountingContext counts the
 * continuations posted to it, and late responses keep each call pending until Platform.Late.
 */
using Google.Protobuf.WellKnownTypes;
using Skyloom.Protocol.Functional.Auth.V1;

namespace Lexora.Backend.Tests;

public sealed class ThreadTests : BackendTest
{
    [Fact]
    public void Awaiting_a_platform_call_resumes_on_the_same_thread_except_for_authentication()
    {
        var caller = new CountingContext();
        // An answer that was ready at once would let the await go on without a Post, and the count
        // would prove nothing.
        Platform.SetLateResponse("requestTimeAsync", new Timestamp());
        Platform.SetLateResponse("authRawAsync", new AuthenticateResponse());

        var signIn = caller.Start(() => Sdk.Joybay.Auth.Authenticate([], isSandbox: false));
        Platform.Late();
        Assert.True(signIn.IsCompletedSuccessfully);
        // Sign-in has to come first because Posted is never reset.
        Assert.Equal(0, caller.Posted);

        var time = caller.Start(() => Sdk.Joybay.System.RequestTime());
        Platform.Late();
        Assert.True(time.IsCompletedSuccessfully);
        Assert.NotEqual(0, caller.Posted);
    }

    private sealed class CountingContext : SynchronizationContext
    {
        public int Posted { get; private set; }

        public override void Post(SendOrPostCallback d, object? state)
        {
            Posted++;
            // Running the callback inline finishes the task before Late returns.
            d(state);
        }

        public T Start<T>(Func<T> work)
        {
            var before = Current;
            SetSynchronizationContext(this);
            try
            {
                return work();
            }
            finally
            {
                // The context is active only while the call starts, so a later continuation has to
                // be posted to return to it.
                SetSynchronizationContext(before);
            }
        }
    }
}
