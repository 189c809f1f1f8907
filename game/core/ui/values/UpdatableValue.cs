namespace Vantor.UI;

/// <summary>An amount, perhaps out of a maximum, that counts to its new value: larger meanwhile, and in a colour that tells up from down.</summary>
public class UpdatableValue : Component
{
    const string MAX_LOCALIZATION_KEY = "max";

    public SettingsValueFeedback feedbackSettings = Containers.Get<SettingsValueFeedback>();
    public Text valueText = null!;

    /// <summary>How value and maximum are written, in the player's language.</summary>
    public string format = "N0";

    // each of the three is a text or the key of one
    public string prefix = "";
    public string sufix = "";
    public string textBetweenValues = "/";
    public bool prefixIsLocalizationKey, sufixIsLocalizationKey, textBetweenIsLocalizationKey;

    public FeedbackColor FeedbackValueColor = FeedbackColor.White;
    public FeedbackColor FeedbackMaxValueColor = FeedbackColor.White;

    /// <summary>Sizes of value and maximum beyond the text's own.</summary>
    public int editFontSizeTextValue, editFontSizeTextMaxValue;

    /// <summary>Counts also while it is hidden: the player sees it once it is shown.</summary>
    public bool triggerFeedbackOnEnable;
    public bool hideMaxValue;

    /// <summary>While it counts, it grows no further than its place is wide: something stands beside it.</summary>
    public bool staysInPlace;

    /// <summary>Shows the word for "max" when the value has reached its maximum.</summary>
    public bool showMaxTextWhenMax;

    /// <summary>Shown while the value is at its maximum.</summary>
    public SceneObject? fullFeedbackLabel;
    public TriggerAnimator? fullFeedback;

    readonly FeedbackData feedbackValueData = new();
    readonly FeedbackData feedbackMaxValueData = new();
    Action? updateCallback;
    bool doingFeedback;
    long? desiredTier;

    /// <summary>A number on its way.</summary>
    sealed class FeedbackData
    {
        /// <summary>Shown, or counted to.</summary>
        public long lastValue = -1;

        /// <summary>Shown when the count began.</summary>
        public long tempValue = -1;

        /// <summary>Seconds of the count that are left.</summary>
        public float valueTimeFeedback;
        public FeedbackColor valueColor = FeedbackColor.White;

        public void SetValue(long value, FeedbackColor colour) => (lastValue, tempValue, valueTimeFeedback, valueColor) = (value, value, 0, colour);

        public double At(float lerpTime)
        {
            var share = lerpTime == 0 ? 0 : Math.Clamp(1 - valueTimeFeedback / lerpTime, 0, 1);
            return tempValue + share * (lastValue - (double)tempValue);
        }
    }

    ValueFeedbackData Settings => feedbackSettings.Data;

    /// <param name="maxValue">0 for a value without one.</param>
    /// <param name="callback">Called when a count has ended; without a count it is not called.</param>
    public void SetValue(long value, long maxValue = 0, bool doFeedback = false, Action? callback = null)
    {
        updateCallback = callback;
        if (!doFeedback || !Object.ActiveInHierarchy && !triggerFeedbackOnEnable)
        {
            feedbackValueData.SetValue(value, FeedbackValueColor);
            feedbackMaxValueData.SetValue(maxValue, FeedbackMaxValueColor);
            Show(1);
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

    /// <summary>Forgets the value: the next one is a change, whatever it is.</summary>
    public void Reset() => feedbackValueData.SetValue(-1, FeedbackValueColor);

    /// <summary>From now on the colour tells whether the value reaches this one.</summary>
    public void ChangeFeedbackColorByTier(long tier) => desiredTier = tier;

    protected override void OnCreated() => StringTables.Changed += WriteAnew;

    protected override void OnDestroyed() => StringTables.Changed -= WriteAnew;

    // a count under way writes itself, and a value that nobody has set yet is not shown
    void WriteAnew()
    {
        if (!doingFeedback && feedbackValueData.lastValue >= 0)
            Show(1);
    }

    protected override void OnStep()
    {
        if (!doingFeedback)
            return;
        if (feedbackValueData.valueTimeFeedback > 0 || feedbackMaxValueData.valueTimeFeedback > 0)
        {
            Show(Settings.scaleChange);
            feedbackValueData.valueTimeFeedback -= World.Time.Delta;
            feedbackMaxValueData.valueTimeFeedback -= World.Time.Delta;
            return;
        }
        doingFeedback = false;
        feedbackValueData.SetValue(feedbackValueData.lastValue, FeedbackValueColor);
        feedbackMaxValueData.SetValue(feedbackMaxValueData.lastValue, FeedbackMaxValueColor);
        Show(1);
        updateCallback?.Invoke();
    }

    void Show(float scale)
    {
        valueText.Content = Write((long)feedbackValueData.At(Settings.lerpTime), feedbackMaxValueData.At(Settings.lerpTime));
        valueText.Object.LocalScale = new Vector3(staysInPlace && scale > 1 ? Math.Clamp(valueText.Rect.Width / MathF.Max(1, valueText.Layout.Size.X), 1, scale) : scale);
        fullFeedbackLabel?.SetActive(!doingFeedback && feedbackMaxValueData.tempValue >= 1 && feedbackValueData.lastValue == feedbackMaxValueData.lastValue);
    }

    string Write(long value, double maxValue)
    {
        if (desiredTier is { } tier)
            feedbackValueData.valueColor = FeedbackValueColor = value < tier ? Settings.FeedbackDecreaseColor : Settings.FeedbackRaiseColor;
        if (showMaxTextWhenMax && maxValue > 0 && maxValue == value)
            return StringTables.Get(Texts.Base, MAX_LOCALIZATION_KEY);
        var maximum = maxValue > 0 && !hideMaxValue
            ? Localize(textBetweenValues, textBetweenIsLocalizationKey) + Tagged(maxValue.ToString(format), feedbackMaxValueData, editFontSizeTextMaxValue)
            : "";
        return Localize(prefix, prefixIsLocalizationKey) + Tagged(value.ToString(format), feedbackValueData, editFontSizeTextValue) + maximum + Localize(sufix, sufixIsLocalizationKey);
    }

    static string Localize(string text, bool isKey) => isKey ? StringTables.Get(Texts.Base, text) : text;

    static string Tagged(string number, FeedbackData data, int size) => $"<size=+{size}>{data.valueColor.prefix}{number}{data.valueColor.sufix}</size>";
}
