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

/// <summary>Requests permission to track the player.</summary>
public interface ITransparency
{
    event Action<TrackingAuthorization>? AuthorizationUpdated;

    void RequestPermissions(Regulation regulation);
}

/// <summary>Responds immediately, because desktops have no permission for tracking.</summary>
internal sealed class Transparency : ITransparency
{
    public event Action<TrackingAuthorization>? AuthorizationUpdated;

    public void RequestPermissions(Regulation regulation) =>
        AuthorizationUpdated?.Invoke(TrackingAuthorization.NotApplicable);
}
