namespace Vantor.RuntimeData;

/// <summary>What this device remembers of one pin.</summary>
public class GameplayLocalPinSaveData
{
    public string pinId = "";
    [JsonConverter(typeof(PinStateConverter))] public PinGameplayState pinState = PinGameplayState.DISABLED;

    /// <summary>The kind's progress when it was last enabled or upgraded; null for kinds that count nothing.</summary>
    public int? countValue;
    public List<string>? specificValues = [];

    /// <summary>Which of the fixed positions of its kind it takes.</summary>
    public int? pinTypeOrder;
    public DateTime? appearedDate;
    public DateTime? enabledDate;
    public DateTime? lastUpdateDate;

    /// <summary>When it leaves the map.</summary>
    public DateTime? durationTime;

    /// <summary>It changed, and the player has not tapped it since.</summary>
    public bool newNotification;

    // a device whose clock is wrong would lose what stands on the map for an hour
    static DateTime Now => GameTimeController.GetServerCurrentTime();

    public void SetAppearedDate() => appearedDate ??= Now;

    public void SetEnabledDate(IEnumerable<RequirementData> hideWhen)
    {
        enabledDate ??= Now;
        lastUpdateDate ??= enabledDate;
        SetDurationTime(hideWhen);
    }

    /// <summary>Minutes on the map, from when it was enabled. The end stays when the pin goes: it comes once.</summary>
    public void SetDurationTime(IEnumerable<RequirementData> hideWhen)
    {
        if (enabledDate is { } enabled && Requirements.GetRequirement(hideWhen, EnumType.OTHER, RequirementsType.PIN_DURATION) is { } duration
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

/// <summary>Reads a state that nobody knows as none, instead of losing the whole save.</summary>
sealed class PinStateConverter : JsonConverter<PinGameplayState>
{
    public override PinGameplayState Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
        reader.TokenType == JsonTokenType.Number ? (PinGameplayState)reader.GetInt32()
        : Enum.TryParse<PinGameplayState>(reader.GetString(), out var state) && Enum.IsDefined(state) ? state : PinGameplayState.NONE;

    public override void Write(Utf8JsonWriter writer, PinGameplayState value, JsonSerializerOptions options) => writer.WriteStringValue(value.ToString());
}
