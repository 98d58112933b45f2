/*
 * Checks that JsonRecord knows every type that the game reads from JSON, so that a forgotten
 * registration fails here and not in the running game. The types come from two sources: the
 * concrete subclasses of the two config bases, and the type arguments of calls to the methods in
 * Readers, which Calls finds in the metadata of each assembly.
 */
using System.Reflection;
using EmberwickGames.Ads;

namespace Lexora.Game.Tests.Json;

public sealed class ForgottenRecordTests
{
    private static readonly Assembly[] Parts =
    [
        typeof(AbstractConfig).Assembly,
        typeof(ArtPack).Assembly,
        typeof(AdModuleSetupSettings).Assembly,
        typeof(GameManager).Assembly,
    ];

    /// <summary>The methods that read a text as the type that they are called with.</summary>
    private static readonly HashSet<string> Readers =
    [
        "JsonRecord.Read",
        "AbstractConfig.ApplyJson",
        "ContentSerializer.Read",
        "SkyloomDiskCache.TryRead",
        "ContentFile.Read",
    ];

    [Fact]
    public void The_build_has_made_code_for_every_record()
    {
        var records = Parts
            .SelectMany(static part => part.GetTypes())
            .Where(static type =>
                !type.IsAbstract && (type.IsSubclassOf(typeof(AbstractConfig)) || type.IsSubclassOf(typeof(SaveConfig)))
            )
            .Concat(
                Parts
                    .SelectMany(static part => Calls(part.ManifestModule))
                    .Where(static call => Readers.Contains($"{call.DeclaringType?.Name}.{call.Name}"))
                    .Select(static call => call.GetGenericArguments()[0])
            )
            .ToHashSet();
        // This list derives from neither base class, so only the scan of calls can find it.
        // Without this check, a scan that finds nothing would go unnoticed.
        Assert.Contains(typeof(List<OfferEntry>), records);
        Assert.DoesNotContain(records, static record => !JsonRecord.IsRegistered(record));
    }

    /// <summary>The generic methods that a part calls with types that stand in its code.</summary>
    private static IEnumerable<MethodBase> Calls(Module part)
    {
        // Tokens of the MethodSpec metadata table start with 0x2B, and its rows count from 1. The
        // loop ends when a token lies past the last row.
        for (var token = 0x2B000001; ; token++)
        {
            MethodBase? call = null;
            try
            {
                call = part.ResolveMethod(token);
            }
            catch (ArgumentOutOfRangeException)
            {
                yield break;
            }
            catch (Exception exception) when (exception is BadImageFormatException or ArgumentException)
            {
                // Its type is that of the generic method around it.
            }

            if (call != null)
            {
                yield return call;
            }
        }
    }
}
