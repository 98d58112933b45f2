namespace OrreryGames.PopUps;

/// <summary>A kind of popup that can be opened.</summary>
/// <param name="Class">What it is.</param>
/// <param name="Type">The type by which it can be asked for; <see cref="PopUpType.None"/> where only its class is used.</param>
/// <param name="Build">Makes a new one.</param>
public sealed record PopUpTemplate(Type Class, PopUpType Type, Func<SceneObject> Build)
{
    /// <summary>The name of the objects that are made from it.</summary>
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
