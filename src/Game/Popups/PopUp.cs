namespace OrreryGames.PopUps;

/// <summary>A window over the game that the player answers and closes.</summary>
public abstract class PopUp : Component
{
    public event Action<PopUp>? OnClosed;

    public virtual void Close() => Closed();

    public virtual void Closed()
    {
        OnClosed?.Invoke(this);
        Object.Active = false;
    }
}
