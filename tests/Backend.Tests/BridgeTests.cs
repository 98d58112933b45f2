/*
 * Exercises the fake bridge itself, without a client: PlatformObject dispatches calls by name and
 * argument types, PlatformProxy takes callbacks, and CallLog reports calls to a listener. The
 * nested Callback throws from its handler on purpose, so that the tests can observe where
 * exceptions end up.
 */
namespace Lexora.Backend.Tests;

public sealed class BridgeTests
{
    [Fact]
    public void Platform_method_is_found_by_its_name_and_argument_types()
    {
        var text = new PlatformObject("Store")
        {
            { "load", "(Ljava/lang/String;)Ljava/lang/String;", arguments => "text " + arguments[0] },
            { "load", "(I)Ljava/lang/String;", arguments => "number " + arguments[0] },
            { "take", JniConstants.Sig.TriggerBytesAndByteArrayCallback, _ => "taken" },
        };

        Assert.Equal("text a", text.CallByName("load", "a"));
        Assert.Equal("number 1", text.CallByName("load", 1));
        Assert.Equal(
            "taken",
            text.CallByName(
                "take",
                new PlatformObject(JniConstants.Proxy.ReassignmentTrigger),
                new byte[2],
                new Callback()
            )
        );
        // No overload of "load" takes two arguments. In the next line the first argument is an
        // object of type "Store", not the trigger type that the signature of "take" demands.
        Assert.Throws<MissingMethodException>(() => text.CallByName("load", "a", "b"));
        Assert.Throws<MissingMethodException>(() => text.CallByName("take", text, new byte[2], new Callback()));
        // Call names the signature itself, so there is no overload search; a string in place of
        // the int is an argument error instead of a missing method.
        Assert.Throws<ArgumentException>(() => text.Call("load", "(I)Ljava/lang/String;", "a"));
    }

    [Fact]
    public void Exceptions_in_client_callbacks_do_not_reach_the_platform_library()
    {
        var callback = new Callback();

        callback.SendResult([]);
        // A failure also arrives at onResult, but with null as its first argument, hence the
        // second expected entry.
        callback.Fail(2, 4, 1, 3);
        callback.Call("unknown");

        Assert.Equal(["onResult: 0 bytes", "onResult: null", "unknown: MissingMethodException"], callback.Errors);
    }

    [Fact]
    public void Log_of_platform_calls_contains_the_length_of_messages_but_not_their_content()
    {
        var lines = new List<string>();
        var store = new PlatformObject("Store") { { "save", "(Ljava/lang/String;[B)V", _ => { } } };
        CallLog.Listener = lines.Add;

        store.CallByName("save", "secret", new byte[3]);
        // The listener is static and would outlive this test. The repeated call below also shows
        // that nothing is recorded without a listener.
        CallLog.Listener = null;
        store.CallByName("save", "secret", new byte[3]);

        Assert.Equal(["Store.save(Ljava/lang/String;[B)V 3 bytes"], lines);
    }

    private sealed class Callback : PlatformProxy
    {
        public Callback()
            : base(JniConstants.Proxy.ByteArrayCallback) =>
            On("onResult", arguments =>
                throw new InvalidOperationException(arguments[0] is byte[] bytes ? $"{bytes.Length} bytes" : "null")
            );

        public List<string> Errors { get; } = [];

        /// <summary>
        /// Receives what a handler throws. The handler's own exceptions are told apart by message,
        /// others by type name, which is how the unknown method shows up as MissingMethodException.
        /// </summary>
        protected override void Failed(string method, Exception exception) =>
            Errors.Add(
                $"{method}: {(exception is InvalidOperationException ? exception.Message : exception.GetType().Name)}"
            );
    }
}
