namespace Vantor.UI;

/// <summary>Shows a number, with an optional maximum, that counts up or down to its new value.
/// While it counts, it is enlarged, and its colour shows whether it rises or falls.</summary>
public class UpdatableValue : Component
{
    const string MAX_LOCALIZATION_KEY = "max";

    public SettingsValueFeedback feedbackSettings = GameData.Get<SettingsValueFeedback>();
    public Text valueText = null!;

    /// <summary>Format of the value and the maximum, in the player's language.</summary>
    public string format = "N0";

    /// <summary>Text in front of the number, or its localization key if <see cref="prefixIsLocalizationKey"/> is true.</summary>
    public string prefix = "";

    /// <summary>Text behind the number, or its localization key if <see cref="sufixIsLocalizationKey"/> is true.</summary>
    public string sufix = "";

    /// <summary>Text between the value and its maximum, or its localization key if <see cref="textBetweenIsLocalizationKey"/> is true.</summary>
    public string textBetweenValues = "/";
    public bool prefixIsLocalizationKey, sufixIsLocalizationKey, textBetweenIsLocalizationKey;

    public FeedbackColor FeedbackValueColor = FeedbackColor.White;
    public FeedbackColor FeedbackMaxValueColor = FeedbackColor.White;

    /// <summary>Number of points by which the font of the value, and the font of the maximum, are enlarged.</summary>
    public int editFontSizeTextValue, editFontSizeTextMaxValue;

    /// <summary>True if a change of the value while the object is inactive is animated later, when the object becomes active.</summary>
    public bool triggerFeedbackOnEnable;
    public bool hideMaxValue;

    /// <summary>True if a new value appears immediately, and only its size and colour are animated.</summary>
    public bool skipsCounting;

    /// <summary>True if the enlarged number must fit into the width of its text area, so that it doesn't cover its neighbours.</summary>
    public bool limitsScaleToWidth;

    /// <summary>True if the word "max" replaces the number when the value has reached its maximum.</summary>
    public bool showMaxTextWhenMax;

    /// <summary>Shown while the value is at its maximum.</summary>
    public SceneObject? fullFeedbackLabel;
    public TriggerAnimator? fullFeedback;

    readonly FeedbackData feedbackValueData = new();
    readonly FeedbackData feedbackMaxValueData = new();
    Action? updateCallback;
    bool doingFeedback;
    long? desiredTier;

    ValueFeedbackData Settings => feedbackSettings.Data;

    /// <param name="maxValue">0 if there is no maximum.</param>
    /// <param name="callback">Called when the number has finished counting. Not called if it doesn't count.</param>
    public void SetValue(long value, long maxValue = 0, bool doFeedback = false, Action? callback = null)
    {
        updateCallback = callback;
        if (!doFeedback || !Object.IsActiveInHierarchy && !triggerFeedbackOnEnable)
        {
            feedbackValueData.SetValue(value, FeedbackValueColor);
            feedbackMaxValueData.SetValue(maxValue, FeedbackMaxValueColor);
            UpdateText(1);
            return;
        }

        var hasChanged = CheckChangeValue(feedbackValueData, value);
        if (maxValue != 0)
            hasChanged |= CheckChangeValue(feedbackMaxValueData, maxValue);
        doingFeedback |= hasChanged;
    }

    bool CheckChangeValue(FeedbackData data, long value)
    {
        if (value == data.lastValue)
            return false;

        data.lastValue = value;
        data.valueTimeFeedback = Settings.lerpTime;
        data.valueColor = value <= data.tempValue ? Settings.FeedbackDecreaseColor : Settings.FeedbackRaiseColor;
        return true;
    }

    public void DoFullFeedback() => fullFeedback?.DoTriggerAnimator();

    /// <summary>Clears the value, so that the next one always counts as a change.</summary>
    public void Reset() => feedbackValueData.SetValue(-1, FeedbackValueColor);

    /// <summary>Sets a target value. From now on, the colour of the displayed value shows whether it has reached the target.</summary>
    public void ChangeFeedbackColorByTier(long tier) => desiredTier = tier;

    protected override void OnCreated() => StringTables.TextsChanged += UpdateLanguage;

    protected override void OnDestroyed() => StringTables.TextsChanged -= UpdateLanguage;

    // shows the value in the new language; during an animation, this isn't needed, because OnStep then writes the text in each frame
    void UpdateLanguage()
    {
        if (!doingFeedback && feedbackValueData.lastValue >= 0)
            UpdateText(1);
    }

    protected override void OnStep()
    {
        if (!doingFeedback)
            return;

        if (feedbackValueData.valueTimeFeedback > 0 || feedbackMaxValueData.valueTimeFeedback > 0)
        {
            UpdateText(Settings.scaleChange);
            feedbackValueData.valueTimeFeedback -= World.Time.DeltaSeconds;
            feedbackMaxValueData.valueTimeFeedback -= World.Time.DeltaSeconds;
            return;
        }

        doingFeedback = false;
        feedbackValueData.SetValue(feedbackValueData.lastValue, FeedbackValueColor);
        feedbackMaxValueData.SetValue(feedbackMaxValueData.lastValue, FeedbackMaxValueColor);
        UpdateText(1);
        updateCallback?.Invoke();
    }

    void UpdateText(float scale)
    {
        valueText.Content = FormatText(skipsCounting ? feedbackValueData.lastValue : (long)feedbackValueData.GetCurrentValue(Settings.lerpTime),
            feedbackMaxValueData.GetCurrentValue(Settings.lerpTime));
        valueText.Object.LocalScale = new Vector3(
            limitsScaleToWidth && scale > 1 ? Math.Clamp(valueText.Rect.Width / MathF.Max(1, valueText.Layout.Size.X), 1, scale) : scale);
        fullFeedbackLabel?.SetActive(!doingFeedback && feedbackMaxValueData.tempValue >= 1 && feedbackValueData.lastValue == feedbackMaxValueData.lastValue);
    }

    string FormatText(long value, double maxValue)
    {
        if (desiredTier is { } tier)
            feedbackValueData.valueColor = FeedbackValueColor = value < tier ? Settings.FeedbackDecreaseColor : Settings.FeedbackRaiseColor;
        if (showMaxTextWhenMax && maxValue > 0 && maxValue == value)
            return StringTables.Get(TextTables.Common, MAX_LOCALIZATION_KEY);

        var maximum = maxValue > 0 && !hideMaxValue
            ? Localize(textBetweenValues, textBetweenIsLocalizationKey) + AddTextTags(maxValue.ToString(format), feedbackMaxValueData, editFontSizeTextMaxValue)
            : "";
        return Localize(prefix, prefixIsLocalizationKey) + AddTextTags(value.ToString(format), feedbackValueData, editFontSizeTextValue)
            + maximum + Localize(sufix, sufixIsLocalizationKey);
    }

    static string Localize(string text, bool isKey) => isKey ? StringTables.Get(TextTables.Common, text) : text;

    static string AddTextTags(string number, FeedbackData data, int size) => $"<size=+{size}>{data.valueColor.prefix}{number}{data.valueColor.sufix}</size>";

    /// <summary>The state of a number that counts to its new value.</summary>
    sealed class FeedbackData
    {
        /// <summary>The value that is shown, or that the number counts to.</summary>
        public long lastValue = -1;

        /// <summary>The value that was shown when counting began.</summary>
        public long tempValue = -1;

        /// <summary>Seconds until the number reaches its new value.</summary>
        public float valueTimeFeedback;
        public FeedbackColor valueColor = FeedbackColor.White;

        public void SetValue(long value, FeedbackColor colour) => (lastValue, tempValue, valueTimeFeedback, valueColor) = (value, value, 0, colour);

        public double GetCurrentValue(float lerpTime)
        {
            var progress = lerpTime == 0 ? 0 : Math.Clamp(1 - valueTimeFeedback / lerpTime, 0, 1);
            return tempValue + progress * (lastValue - (double)tempValue);
        }
    }
}
