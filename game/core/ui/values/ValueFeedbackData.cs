namespace Vantor.SettingsData;

/// <summary>How amounts behave while they count to a new value.</summary>
public class ValueFeedbackData : BaseData
{
    /// <summary>Size of the number meanwhile.</summary>
    public float scaleChange = 1.22f;

    /// <summary>Seconds that it takes.</summary>
    public float lerpTime = 1;
    public Colour raiseColor = new(0, 1, 0);
    public Colour decreaseColor = new(1, 0, 0);

    FeedbackColor? feedbackRaiseColor, feedbackDecreaseColor;

    public FeedbackColor FeedbackRaiseColor => feedbackRaiseColor ??= FeedbackColor.Color(raiseColor);
    public FeedbackColor FeedbackDecreaseColor => feedbackDecreaseColor ??= FeedbackColor.Color(decreaseColor);
}
