using Lexora.Engine;

namespace Lexora.Managers;

/// <summary>A pot of paint on colour levels.</summary>
public sealed partial class Marker : Component;
