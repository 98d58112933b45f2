namespace Skyloom.Privacy;

public enum TrackingAuthorization
{
    NotApplicable = 0,
    Restricted = 1,
    Denied = 2,
    Authorized = 3,
}

public enum Regulation
{
    Unknown = 0,
    None = 1,
    Gdpr = 2,
    Ccpa = 3,
}

/// <summary>Asks whether the player may be tracked.</summary>
public interface ITransparency
{
    event Action<TrackingAuthorization>? AuthorizationUpdated;

    void RequestPermissions(Regulation regulation);
}

/// <summary>There is no such permission here, so the answer comes at once.</summary>
internal sealed class Transparency : ITransparency
{
    public event Action<TrackingAuthorization>? AuthorizationUpdated;

    public void RequestPermissions(Regulation regulation) =>
        AuthorizationUpdated?.Invoke(TrackingAuthorization.NotApplicable);
}
