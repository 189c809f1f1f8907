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

    /// <summary>Called when the number has finished counting.</summary>
    Action? updateCallback;

    /// <summary>True while the number counts.</summary>
    bool doingFeedback;

    /// <summary>The target value that decides the colour of the number. Null if the colour only shows whether the number rises or falls.</summary>
    long? desiredTier;

    ValueFeedbackData Settings => feedbackSettings.Data;

    /// <summary>Seconds in which a number counts to its new value.</summary>
    float CountingSeconds => Settings.lerpTime;

    /// <summary>Shows a new value, or begins to count to it if <paramref name="doFeedback"/> is true.</summary>
    /// <param name="maxValue">0 if there is no maximum.</param>
    /// <param name="callback">Called when the number has finished counting. Not called if it doesn't count.</param>
    public void SetValue(long value, long maxValue = 0, bool doFeedback = false, Action? callback = null)
    {
        updateCallback = callback;

        // a hidden number can count later, when it appears
        var canCount = Object.IsActiveInHierarchy || triggerFeedbackOnEnable;
        if (!doFeedback || !canCount)
        {
            ShowWithoutCounting(value, maxValue);
            return;
        }

        var hasValueChanged = StartCountingIfChanged(feedbackValueData, value);
        var hasMaximumChanged = maxValue != 0 && StartCountingIfChanged(feedbackMaxValueData, maxValue);
        if (hasValueChanged || hasMaximumChanged)
            doingFeedback = true;
    }

    /// <summary>Begins to count to a new value, in a colour that shows whether the number rises or falls. Returns false if the value hasn't changed.</summary>
    bool StartCountingIfChanged(FeedbackData data, long newValue)
    {
        if (!CheckChangeValue(data, newValue))
            return false;

        var isRising = newValue > data.GetCurrentValue(CountingSeconds);
        data.StartCounting(newValue, CountingSeconds, isRising ? Settings.FeedbackRaiseColor : Settings.FeedbackDecreaseColor);
        return true;
    }

    static bool CheckChangeValue(FeedbackData data, long newValue) => newValue != data.TargetValue;

    void ShowWithoutCounting(long value, long maxValue)
    {
        feedbackValueData.SetValue(value, FeedbackValueColor);
        feedbackMaxValueData.SetValue(maxValue, FeedbackMaxValueColor);
        UpdateText(scale: 1);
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
        var hasValue = feedbackValueData.TargetValue >= 0;
        if (hasValue && !doingFeedback)
            UpdateText(scale: 1);
    }

    protected override void OnStep()
    {
        if (!doingFeedback)
            return;

        var isStillCounting = feedbackValueData.IsCounting || feedbackMaxValueData.IsCounting;
        if (isStillCounting)
        {
            UpdateText(Settings.scaleChange);
            feedbackValueData.CountOn(World.Time.DeltaSeconds);
            feedbackMaxValueData.CountOn(World.Time.DeltaSeconds);
        }
        else
            FinishCounting();
    }

    void FinishCounting()
    {
        doingFeedback = false;
        ShowWithoutCounting(feedbackValueData.TargetValue, feedbackMaxValueData.TargetValue);
        updateCallback?.Invoke();
    }

    /// <summary>Shows the number that the counting has reached now.</summary>
    void UpdateText(float scale)
    {
        var value = GetShownValue();
        var maxValue = feedbackMaxValueData.GetCurrentValue(CountingSeconds);
        if (desiredTier is { } tier)
            UpdateTierColour(value, tier);

        valueText.Content = FormatText(value, maxValue);
        valueText.Object.LocalScale = new Vector3(limitsScaleToWidth ? LimitScaleToWidth(scale) : scale);
        UpdateFullLabel();
    }

    /// <summary>Returns the number that the counting has reached now. It is rounded towards the new value, so that a change by 1 is visible at once.</summary>
    long GetShownValue()
    {
        if (skipsCounting)
            return feedbackValueData.TargetValue;

        var value = feedbackValueData.GetCurrentValue(CountingSeconds);
        var isRising = feedbackValueData.TargetValue > feedbackValueData.StartValue;
        return (long)(isRising ? Math.Ceiling(value) : Math.Floor(value));
    }

    /// <summary>Shows the label for a full value, but only after the number has finished counting.</summary>
    void UpdateFullLabel()
    {
        var maxValue = feedbackMaxValueData.TargetValue;
        var isAtMaximum = maxValue >= 1 && feedbackValueData.TargetValue == maxValue;
        fullFeedbackLabel?.SetActive(isAtMaximum && !doingFeedback);
    }

    void UpdateTierColour(long value, long tier)
    {
        FeedbackValueColor = value < tier ? Settings.FeedbackDecreaseColor : Settings.FeedbackRaiseColor;
        feedbackValueData.valueColor = FeedbackValueColor;
    }

    /// <summary>Returns the largest scale, from 1 to the given one, at which the number fits into its text area.</summary>
    float LimitScaleToWidth(float scale)
    {
        if (scale <= 1)
            return scale;

        var textWidth = MathF.Max(1, valueText.Layout.Size.X);
        return Math.Clamp(valueText.Rect.Width / textWidth, 1, scale);
    }

    string FormatText(long value, double maxValue)
    {
        var hasMaximum = maxValue > 0;
        if (hasMaximum && showMaxTextWhenMax && value == maxValue)
            return StringTables.Get(TextTables.Common, MAX_LOCALIZATION_KEY);

        var number = AddColourAndSize(value.ToString(format), feedbackValueData.valueColor, addedSize: editFontSizeTextValue);
        var maximum = hasMaximum && !hideMaxValue ? FormatMaximum(maxValue) : "";
        return Localize(prefix, prefixIsLocalizationKey) + number + maximum + Localize(sufix, sufixIsLocalizationKey);
    }

    /// <summary>Returns the maximum, with the text that separates it from the value.</summary>
    string FormatMaximum(double maxValue)
    {
        var separator = Localize(textBetweenValues, textBetweenIsLocalizationKey);
        return separator + AddColourAndSize(maxValue.ToString(format), feedbackMaxValueData.valueColor, addedSize: editFontSizeTextMaxValue);
    }

    static string Localize(string text, bool isKey) => isKey ? StringTables.Get(TextTables.Common, text) : text;

    /// <summary>Adds tags for the colour and the size of a number.</summary>
    /// <param name="addedSize">Number of points by which the font is enlarged.</param>
    static string AddColourAndSize(string number, FeedbackColor colour, int addedSize) =>
        $"<size=+{addedSize}>{colour.prefix}{number}{colour.sufix}</size>";

    /// <summary>The state of a number that counts to its new value.</summary>
    sealed class FeedbackData
    {
        /// <summary>Value of <see cref="TargetValue"/>.</summary>
        long lastValue = -1;

        /// <summary>Value of <see cref="StartValue"/>.</summary>
        long tempValue = -1;

        /// <summary>Seconds until the number reaches its new value.</summary>
        float valueTimeFeedback;
        public FeedbackColor valueColor = FeedbackColor.White;

        /// <summary>The value that is shown, or that the number counts to.</summary>
        public long TargetValue => lastValue;

        /// <summary>The value that was shown when counting began.</summary>
        public long StartValue => tempValue;

        public bool IsCounting => valueTimeFeedback > 0;

        public void StartCounting(long newValue, float seconds, FeedbackColor colour)
        {
            // the number may still be counting to its last value
            tempValue = (long)GetCurrentValue(seconds);
            lastValue = newValue;
            valueTimeFeedback = seconds;
            valueColor = colour;
        }

        public void CountOn(float seconds) => valueTimeFeedback -= seconds;

        /// <summary>Sets the value without counting to it.</summary>
        public void SetValue(long value, FeedbackColor colour)
        {
            lastValue = value;
            tempValue = value;
            valueTimeFeedback = 0;
            valueColor = colour;
        }

        /// <summary>Returns the number between the old and the new value that is shown now.</summary>
        /// <param name="countingSeconds">Seconds in which the number counts from the old value to the new one.</param>
        public double GetCurrentValue(float countingSeconds)
        {
            var progress = countingSeconds == 0 ? 0 : Math.Clamp(1 - valueTimeFeedback / countingSeconds, 0, 1);
            return StartValue + progress * (TargetValue - (double)StartValue);
        }
    }
}
