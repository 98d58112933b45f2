namespace OrreryGames.PopUps;

public abstract partial class PopUp
{
    public virtual void Close() => Object.Active = false;
}
