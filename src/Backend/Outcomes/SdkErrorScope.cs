/*
 * Turns the numeric scope and detail codes of a platform error into a typed record, so that
 * callers can match on the refusing service and read its own reason enum. From chooses the record
 * by scope code and casts the detail to that service's enum. The service records share Unit, which
 * holds the reason and the text form, while Unspecified carries no reason.
 */
namespace Skyloom;

/// <summary>The service that refused an operation, with its reason.</summary>
public abstract record SdkErrorScope
{
    /// <summary>
    /// Scope 3 with detail 1 gives Personalization((PersonalizationReason)1). The casts check
    /// nothing, so a detail without an enum member keeps its number, whereas an unlisted scope such
    /// as 12 loses both numbers.
    /// </summary>
    public static SdkErrorScope From(int scope, int detail) =>
        scope switch
        {
            1 => new StateStorage((StateStorageReason)detail),
            2 => new Economy((EconomyReason)detail),
            3 => new Personalization((PersonalizationReason)detail),
            4 => new Tournament((TournamentReason)detail),
            5 => new Account((AccountReason)detail),
            6 => new Auth((AuthReason)detail),
            7 => new ConfigStorage((ConfigStorageReason)detail),
            8 => new Notification((NotificationReason)detail),
            9 => new Capture((CaptureReason)detail),
            _ => new Unspecified(),
        };

    public abstract record Unit<TReason>(TReason Detail) : SdkErrorScope
        where TReason : struct, Enum
    {
        /// <summary>
        /// Sealed because each derived record would otherwise get a generated ToString that
        /// replaces this one.
        /// </summary>
        public sealed override string ToString() => $"{GetType().Name}({Detail})";
    }

    public sealed record StateStorage(StateStorageReason Detail) : Unit<StateStorageReason>(Detail);

    public sealed record Economy(EconomyReason Detail) : Unit<EconomyReason>(Detail);

    public sealed record Personalization(PersonalizationReason Detail) : Unit<PersonalizationReason>(Detail);

    public sealed record Tournament(TournamentReason Detail) : Unit<TournamentReason>(Detail);

    public sealed record Account(AccountReason Detail) : Unit<AccountReason>(Detail);

    public sealed record Auth(AuthReason Detail) : Unit<AuthReason>(Detail);

    public sealed record ConfigStorage(ConfigStorageReason Detail) : Unit<ConfigStorageReason>(Detail);

    public sealed record Notification(NotificationReason Detail) : Unit<NotificationReason>(Detail);

    public sealed record Capture(CaptureReason Detail) : Unit<CaptureReason>(Detail);

    public sealed record Unspecified : SdkErrorScope
    {
        public override string ToString() => "Unspecified";
    }
}
