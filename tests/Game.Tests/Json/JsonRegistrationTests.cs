/*
 * Compares the types that the game deserializes with those registered in JsonRecord. Config and
 * save types are found by their base class. All others are found through the code that reads them:
 * Calls lists the generic method calls of each assembly, Readers picks out those that deserialize,
 * and their first type argument is the type to check. A new deserializing method therefore has to
 * be added to Readers, or its types go unchecked.
 */
using System.Reflection;
using EmberwickGames.Ads;

namespace Lexora.Game.Tests.Json;

public sealed class JsonRegistrationTests
{
    private static readonly Assembly[] Parts =
    [
        typeof(AbstractConfig).Assembly,
        typeof(ArtPack).Assembly,
        typeof(AdModuleSetupSettings).Assembly,
        typeof(GameManager).Assembly,
    ];

    /// <summary>Generic methods that deserialize to their type argument.</summary>
    private static readonly HashSet<string> Readers =
    [
        "JsonRecord.Read",
        "AbstractConfig.ApplyJson",
        "ContentSerializer.Read",
        "SkyloomDiskCache.TryRead",
        "ContentFile.Read",
    ];

    [Fact]
    public void Every_serialized_type_is_registered_for_JSON_source_generation()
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
        // Guards the scan itself: the list type has no config base class, so it can only be found
        // through a call.
        Assert.Contains(typeof(List<OfferEntry>), records);
        Assert.DoesNotContain(records, static record => !JsonRecord.IsRegistered(record));
    }

    /// <summary>All generic methods that an assembly calls with concrete type arguments.</summary>
    private static IEnumerable<MethodBase> Calls(Module part)
    {
        for (var token = 0x2B000001; ; token++)
        {
            MethodBase? call = null;
            try
            {
                // ArgumentOutOfRangeException marks the end of the table. It derives from
                // ArgumentException, so it must be caught before the broader handler, which only
                // skips one entry.
                call = part.ResolveMethod(token);
            }
            catch (ArgumentOutOfRangeException)
            {
                yield break;
            }
            catch (Exception exception) when (exception is BadImageFormatException or ArgumentException)
            {
                // Skip calls whose type argument is itself a type parameter of the calling method.
            }

            if (call != null)
            {
                // Stands outside the try block, because C# doesn't allow yield return in a try
                // block that has a catch clause.
                yield return call;
            }
        }
    }
}
