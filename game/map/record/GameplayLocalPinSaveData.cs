namespace Vantor.RuntimeData;

/// <summary>State of a map pin that is saved on this device.</summary>
public class GameplayLocalPinSaveData
{
    public string pinId = "";
    [JsonConverter(typeof(PinStateConverter))] public PinGameplayState pinState = PinGameplayState.DISABLED;

    /// <summary>Progress when the pin was last unlocked or upgraded; null for types that count nothing.</summary>
    public int? countValue;
    public List<string>? specificValues = [];

    /// <summary>Number of the fixed position that the pin has taken; null for none.</summary>
    public int? pinTypeOrder;
    public DateTime? appearedDate;
    public DateTime? enabledDate;
    public DateTime? lastUpdateDate;

    /// <summary>Time at which the pin disappears from the map.</summary>
    public DateTime? durationTime;

    /// <summary>True from the moment the pin is unlocked or upgraded until the player taps it.</summary>
    public bool newNotification;

    // server time, because a wrong clock on the device could make a pin disappear too early
    static DateTime Now => GameTimeController.GetServerCurrentTime();

    public void SetAppearedDate() => appearedDate ??= Now;

    public void SetEnabledDate(IEnumerable<RequirementData> hideWhen)
    {
        enabledDate ??= Now;
        lastUpdateDate ??= enabledDate;
        SetDurationTime(hideWhen);
    }

    /// <summary>
    /// Sets the time at which the pin disappears: a number of minutes after it was unlocked. It is kept when the pin disappears, so that the pin doesn't
    /// return.
    /// </summary>
    public void SetDurationTime(IEnumerable<RequirementData> hideWhen)
    {
        if (enabledDate is { } enabled && RequirementChecker.GetRequirement(hideWhen, EnumType.OTHER, RequirementsType.PIN_DURATION) is { } duration
            && int.TryParse(duration.value, CultureInfo.InvariantCulture, out var minutes))
            durationTime = enabled.AddMinutes(minutes);
    }

    public void SetLastUpdatedDate()
    {
        if (pinState == PinGameplayState.ENABLED)
            lastUpdateDate = Now;
    }

    public void AddSpecificValue(string value) => (specificValues ??= []).Add(value);

    public void ResetApparedDate() => appearedDate = null;

    public void ResetEnabledDate() => enabledDate = null;

    public void ResetlastUpdateDate() => lastUpdateDate = null;

    public void ResetPinSavedValues()
    {
        countValue = null;
        pinTypeOrder = null;
        specificValues = [];
        newNotification = false;
    }
}

/// <summary>Reads an unknown state as NONE, so that the rest of the saved data can still be loaded.</summary>
sealed class PinStateConverter : JsonConverter<PinGameplayState>
{
    public override PinGameplayState Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
        reader.TokenType == JsonTokenType.Number ? (PinGameplayState)reader.GetInt32()
        : Enum.TryParse<PinGameplayState>(reader.GetString(), out var state) && Enum.IsDefined(state) ? state : PinGameplayState.NONE;

    public override void Write(Utf8JsonWriter writer, PinGameplayState value, JsonSerializerOptions options) => writer.WriteStringValue(value.ToString());
}
