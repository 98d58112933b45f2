using System.Globalization;

namespace Lexora.LevelCompiler.Words;

/// <summary>Letters as people read them, which in many scripts are several characters each.</summary>
internal static class Letters
{
    public static int Count(string text) => new StringInfo(text).LengthInTextElements;

    public static IEnumerable<string> Of(string text)
    {
        for (var elements = StringInfo.GetTextElementEnumerator(text); elements.MoveNext();)
        {
            yield return elements.GetTextElement();
        }
    }
}
