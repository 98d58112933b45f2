namespace Lexora.Gameplay;

/// <summary>The badge on a picture word that tells what the picture shows.</summary>
public partial class WordIconTooltip;
