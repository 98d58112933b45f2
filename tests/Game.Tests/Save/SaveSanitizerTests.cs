namespace Lexora.Game.Tests.Save;

public sealed class SaveSanitizerTests : SaveTest
{
    /// <summary>All types of records that are part of a save.</summary>
    private static readonly Type[] RecordTypes =
    [
        .. GetRecordTypes(typeof(CloudSaveConfigs)).Union(GetRecordTypes(typeof(LocalSaveConfigs))),
    ];

    /// <summary>
    /// If a field fails here, the game would reset it each time it reads a cloud save. Mark the field with
    /// [SkipValidation], or choose a valid default value: a number from -1 to a billion, or a date if the field has
    /// [DateText].
    /// </summary>
    [Fact]
    public void Default_values_of_saved_fields_are_valid() =>
        Assert.Empty(
            RecordTypes.SelectMany(static type =>
                SaveSanitizer.Sanitize(JsonRecord.Create(type)).Select(field => $"{type.Name}.{field}")
            )
        );

    [Fact]
    public void Invalid_dates_in_a_save_are_reset()
    {
        var resetFields = new List<string>();
        foreach (var type in RecordTypes)
        {
            var record = JsonRecord.Create(type);
            var texts = JsonRecord.FieldsOf(type).Where(static field => field.FieldType == typeof(string)).ToList();
            texts.ForEach(field => field.SetValue(record, "no date"));
            SaveSanitizer.Sanitize(record);
            resetFields.AddRange(
                texts.Where(field => field.GetValue(record) is not "no date").Select(static field => field.Name)
            );
        }

        Assert.Equal(
            [
                "adBreakGraceStartTimeUtc",
                "currentCycleStartTime",
                "freeCoinsLastClaimTime",
                "hintAdsCooldownStartTime",
                "inFlightStartedAtUtc",
                "installTime",
                "interstitialGraceStartTimeUtc",
                "lastCollectedRewardTime",
                "lastDismissedTime",
                "lastKnownLoginTime",
                "lastPlayedDate",
                "lastPurchasedTime",
                "lastScheduledTime",
                "noAdsEndTime",
                "noAdsPurchasedTime",
                "outOfEnergyCooldownStartTime",
                "purchaseGraceStartTimeUtc",
                "saveTime",
                "scheduledFireTime",
                "startTime",
            ],
            resetFields.Distinct().Order(StringComparer.Ordinal)
        );
    }

    private static HashSet<Type> GetRecordTypes(Type root)
    {
        var types = new HashSet<Type>();
        Add(root);
        return types;

        void Add(Type type)
        {
            if (type.IsGenericType)
            {
                Array.ForEach(type.GenericTypeArguments, Add);
            }
            else if (type.IsClass && type != typeof(string) && types.Add(type))
            {
                foreach (var field in JsonRecord.FieldsOf(type))
                {
                    Add(field.FieldType);
                }
            }
        }
    }
}
