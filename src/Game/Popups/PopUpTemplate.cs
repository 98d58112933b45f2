namespace OrreryGames.PopUps;

/// <summary>A type of popup that can be opened.</summary>
/// <param name="Class">The popup's class.</param>
/// <param name="Type">The type used to open it, or <see cref="PopUpType.None"/> if it is opened by class.</param>
/// <param name="Build">Creates an instance.</param>
public sealed record PopUpTemplate(Type Class, PopUpType Type, Func<SceneObject> Build)
{
    /// <summary>Name of the popup's scene object.</summary>
    public string Name => Type == PopUpType.None ? Class.Name : $"{Type}";

    internal PopUp Make()
    {
        var tree = Build();
        tree.Name = Name;
        var popUp = tree.Get<PopUp>()!;
        popUp.Type = Type;
        return popUp;
    }
}
