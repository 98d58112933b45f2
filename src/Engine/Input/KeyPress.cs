namespace Lexora.Engine;

/// <param name="Key">The name of the key in browsers, such as "ArrowLeft" or "a".</param>
public readonly record struct KeyPress(string Key, bool IsShiftDown = false);
