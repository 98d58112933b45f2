namespace Lexora.Gameplay.Grid;

/// <summary>The places of the board's tiles.</summary>
public partial class GridController;
