namespace Vantor.UI;

/// <summary>A number that approaches its new value: in each frame by a part of the difference, which is usually a twentieth, but at least by one.</summary>
public class UpdatableValueSimple : Component
{
    const float UsualDifferenceDivisor = 20;

    float differenceDivisor = UsualDifferenceDivisor;

    public Text? valueText;

    IFormart format = new DefaultFormat();

    /// <summary>The value that was set last. <see cref="displayedValue"/> approaches it step by step.</summary>
    public int currentValue { get; private set; }

    /// <summary>The number that is shown now.</summary>
    public int displayedValue { get; private set; }

    /// <summary>Sets the value that the displayed number approaches.</summary>
    public void SetValue(int value)
    {
        currentValue = value;
        differenceDivisor = UsualDifferenceDivisor;
    }

    /// <summary>Lets the displayed number approach a value for this time at most. The last small steps would otherwise take longer than all others.</summary>
    public void CountTo(int value, float maxSeconds)
    {
        SetValue(value);

        // with this divisor, less than a hundredth of the difference is left at the end, so that the number doesn't jump there
        differenceDivisor = MathF.Min(UsualDifferenceDivisor, 10 * maxSeconds);
        CallLater(maxSeconds, () => SetDisplayedValue(currentValue));
    }

    public void SetFormatNumber(IFormart format) => this.format = format;

    public void Reset() => currentValue = displayedValue = 0;

    /// <summary>Shows a value immediately, instead of approaching it.</summary>
    public void SetDisplayedValue(int value)
    {
        displayedValue = value;
        if (valueText is not null)
            valueText.Content = FormatNumber(value);
    }

    public virtual string FormatNumber(int value) => format.FormatNumber(value);

    protected override void OnStep()
    {
        if (currentValue == displayedValue)
            return;

        // the larger the difference, the larger the step
        var difference = (double)currentValue - displayedValue;
        var step = Math.Max(Math.Abs(difference) / differenceDivisor, 1);
        var isLastStep = Math.Abs(difference) <= step;
        if (isLastStep)
            SetDisplayedValue(currentValue);
        else
            SetDisplayedValue((int)(displayedValue + Math.Sign(difference) * step));
    }
}
