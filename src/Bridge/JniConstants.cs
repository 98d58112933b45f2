namespace Skyloom.Execution;

/// <summary>Class names and JNI signatures that the platform library and its client share.</summary>
public static class JniConstants
{
    public const string SdkPackage = "com.skyloom.android.sdk";
    public const string BridgePackage = SdkPackage + ".bridge";
    public const string JoybayPackage = SdkPackage + ".joybay";
    public const string IapPackage = JoybayPackage + ".iap";

    /// <summary>Classes whose static members the client uses.</summary>
    public static class Classes
    {
        /// <summary>
        /// The entry point of the library. Its field "shared" contains the field "sdk", the root of all other objects.
        /// </summary>
        public const string GlobalStatic = "com.skyloom.internal.BridgedGlobalStatic";

        /// <summary>The class of log levels. Its method <c>fromInt</c> returns the level for a code.</summary>
        public const string LogLevel = SdkPackage + ".logging.LogLevel";

        /// <summary>
        /// The class of events after which the platform may reassign the player's feature flags. Its method
        /// <c>valueOf</c> returns the event for a name.
        /// </summary>
        public const string ReassignmentTrigger = Proxy.ReassignmentTrigger;
    }

    /// <summary>
    /// Types in JNI signatures. The names of the library's own types have dots between the packages, and a slash only
    /// before the class name.
    /// </summary>
    public static class Types
    {
        public const string Void = "V";
        public const string Int = "I";
        public const string String = "Ljava/lang/String;";
        public const string StringArray = "[Ljava/lang/String;";
        public const string ByteArray = "[B";
        public const string Activity = "Landroid/app/Activity;";
        public const string ByteArrayCallback = "L" + BridgePackage + "/ByteArrayCallback;";
        public const string IntCallback = "L" + BridgePackage + "/IntCallback;";
        public const string IapDelegate = "L" + IapPackage + "/IapCallbacksDelegate;";
        public const string ReassignmentTrigger = "L" + JoybayPackage + ".personalization/ReassignmentTrigger;";
    }

    /// <summary>
    /// Interfaces through which the library calls the client. Only <see cref="ReassignmentTrigger"/> is a class of the
    /// library.
    /// </summary>
    public static class Proxy
    {
        public const string ByteArrayCallback = BridgePackage + ".ByteArrayCallback";
        public const string IntCallback = BridgePackage + ".IntCallback";
        public const string SessionCollapsedObserver = JoybayPackage + ".auth.SessionCollapsedObserver";
        public const string SessionRefreshedObserver = JoybayPackage + ".auth.SessionRefreshedObserver";
        public const string NotificationsReceivedObserver =
            JoybayPackage + ".notification.NotificationsReceivedObserver";
        public const string PersonalizationUpdatedObserver =
            JoybayPackage + ".personalization.PersonalizationUpdatedObserver";
        public const string ReassignmentTrigger = JoybayPackage + ".personalization.ReassignmentTrigger";
        public const string EconomyUpdatedObserver = JoybayPackage + ".economy.EconomyUpdatedObserver";
        public const string IapCallbacksDelegate = IapPackage + ".IapCallbacksDelegate";
    }

    /// <summary>Complete JNI signatures of methods.</summary>
    public static class Sig
    {
        public const string Bytes = "(" + Types.ByteArray + ")V";
        public const string BytesAndString = "(" + Types.ByteArray + Types.String + ")V";
        public const string IntStringAndBytes = "(" + Types.Int + Types.String + Types.ByteArray + ")V";
        public const string ByteArrayCallback = "(" + Types.ByteArrayCallback + ")V";
        public const string BytesAndByteArrayCallback = "(" + Types.ByteArray + Types.ByteArrayCallback + ")V";
        public const string StringAndByteArrayCallback = "(" + Types.String + Types.ByteArrayCallback + ")V";
        public const string StringBytesAndByteArrayCallback =
            "(" + Types.String + Types.ByteArray + Types.ByteArrayCallback + ")V";
        public const string StringArrayAndByteArrayCallback = "(" + Types.StringArray + Types.ByteArrayCallback + ")V";
        public const string TriggerBytesAndByteArrayCallback =
            "(" + Types.ReassignmentTrigger + Types.ByteArray + Types.ByteArrayCallback + ")V";
        public const string IntCallback = "(" + Types.IntCallback + ")V";
        public const string StringAndIntCallback = "(" + Types.String + Types.IntCallback + ")V";
        public const string ActivityStringIntAndIntCallback =
            "(" + Types.Activity + Types.String + Types.Int + Types.IntCallback + ")V";
        public const string ActivityStringStringIntAndIntCallback =
            "(" + Types.Activity + Types.String + Types.String + Types.Int + Types.IntCallback + ")V";
        public const string SetIapDelegate = "(" + Types.IapDelegate + ")V";
    }
}
