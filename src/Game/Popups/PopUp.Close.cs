/*
 * Closes a popup by notifying subscribers first and then deactivating its object.
 */
namespace OrreryGames.PopUps;

public abstract partial class PopUp
{
    public event Action<PopUp>? OnClosed;

    public virtual void Close() => Closed();

    public virtual void Closed()
    {
        OnClosed?.Invoke(this);
        Object.Active = false;
    }
}
