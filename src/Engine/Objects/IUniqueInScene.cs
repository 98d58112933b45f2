namespace Lexora.Engine;

/// <summary>Marks a component of which a scene holds one at most.</summary>
public interface IUniqueInScene;
