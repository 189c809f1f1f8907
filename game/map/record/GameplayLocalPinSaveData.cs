namespace Vantor.RuntimeData;

/// <summary>The state of one map pin. The game saves this state on the player's device.</summary>
public class GameplayLocalPinSaveData
{
    public string pinId = "";
    [JsonConverter(typeof(PinStateJsonConverter))] public PinGameplayState pinState = PinGameplayState.DISABLED;

    /// <summary>
    /// The player's progress at this map pin at the time when the pin was last unlocked or upgraded. null if this type of pin has no progress.
    /// </summary>
    public int? countValue;

    /// <summary>For a Big 5 pin, the IDs of the items that the player had discovered at that time.</summary>
    public List<string>? specificValues = [];

    /// <summary>The number of the fixed position that the map pin occupies, or null if it has none.</summary>
    public int? pinTypeOrder;
    public DateTime? appearedDate;

    /// <summary>The time at which the map pin was unlocked, or null if it is locked.</summary>
    public DateTime? enabledDate;

    /// <summary>The time at which the map pin was last unlocked or upgraded.</summary>
    public DateTime? lastUpdateDate;

    /// <summary>
    /// The time at which the pin disappears from the map, or null if it stays. This time isn't deleted when the pin has disappeared, so that it doesn't return.
    /// </summary>
    public DateTime? durationTime;

    /// <summary>True if the map pin is marked as new: from its unlocking or upgrade until the player taps it or opens the map again.</summary>
    public bool newNotification;

    // uses the server's time, because a map pin could disappear too early if the clock of the device is wrong
    static DateTime ServerTime => GameTimeController.GetServerCurrentTime();

    public void SetAppearedDate() => appearedDate ??= ServerTime;

    public void SetEnabledDate(IEnumerable<RequirementData> hideWhen)
    {
        enabledDate ??= ServerTime;
        lastUpdateDate ??= enabledDate;
        SetDurationTime(hideWhen);
    }

    /// <summary>
    /// Calculates when the map pin disappears: a number of minutes after it was unlocked. Does nothing if the pin is locked, or if it stays on the map.
    /// </summary>
    public void SetDurationTime(IEnumerable<RequirementData> hideWhen)
    {
        var duration = RequirementChecker.GetRequirement(hideWhen, EnumType.OTHER, RequirementsType.PIN_DURATION);
        if (enabledDate is null || duration is null)
            return;

        if (int.TryParse(duration.value, CultureInfo.InvariantCulture, out var minutes))
            durationTime = enabledDate.Value.AddMinutes(minutes);
    }

    public void SetLastUpdatedDate()
    {
        if (pinState == PinGameplayState.ENABLED)
            lastUpdateDate = ServerTime;
    }

    public void AddSpecificValue(string value) => (specificValues ??= []).Add(value);

    public void ResetApparedDate() => appearedDate = null;

    public void ResetEnabledDate() => enabledDate = null;

    public void ResetlastUpdateDate() => lastUpdateDate = null;

    /// <summary>Deletes the dates at which the map pin was unlocked and upgraded.</summary>
    public void ForgetUnlockDates()
    {
        ResetEnabledDate();
        ResetlastUpdateDate();
    }

    public void ResetPinSavedValues()
    {
        countValue = null;
        pinTypeOrder = null;
        specificValues = [];
        newNotification = false;
    }
}

/// <summary>Converts the state of a map pin from and to JSON. Reads an unknown state as NONE, so that the rest of the saved data can still be loaded.</summary>
sealed class PinStateJsonConverter : JsonConverter<PinGameplayState>
{
    public override PinGameplayState Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
    {
        if (reader.TokenType == JsonTokenType.Number)
            return (PinGameplayState)reader.GetInt32();

        var isKnown = Enum.TryParse<PinGameplayState>(reader.GetString(), out var state) && Enum.IsDefined(state);
        return isKnown ? state : PinGameplayState.NONE;
    }

    public override void Write(Utf8JsonWriter writer, PinGameplayState value, JsonSerializerOptions options) => writer.WriteStringValue(value.ToString());
}
