namespace Lexora.Engine;

/// <summary>Marks a component that a scene can contain only once.</summary>
public interface IUniqueInScene;
