namespace Vantor.SettingsData;

/// <summary>Settings for numbers that count to a new value.</summary>
public class ValueFeedbackData : BaseData
{
    /// <summary>Scale of the number while it counts.</summary>
    public float scaleChange = 1.22f;

    /// <summary>Seconds in which the number counts to its new value.</summary>
    public float lerpTime = 1;
    public Colour raiseColor = new(0, 1, 0);
    public Colour decreaseColor = new(1, 0, 0);

    FeedbackColor? feedbackRaiseColor, feedbackDecreaseColor;

    public FeedbackColor FeedbackRaiseColor => feedbackRaiseColor ??= FeedbackColor.Color(raiseColor);
    public FeedbackColor FeedbackDecreaseColor => feedbackDecreaseColor ??= FeedbackColor.Color(decreaseColor);
}
