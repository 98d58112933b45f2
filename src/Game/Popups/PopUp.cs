using Lexora.Engine;

namespace OrreryGames.PopUps;

/// <summary>A window over the game that the player answers and closes.</summary>
public abstract partial class PopUp : Component;
