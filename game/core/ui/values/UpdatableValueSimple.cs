namespace Vantor.UI;

/// <summary>A number that closes in on its value: with each frame by a twentieth of the rest, and by one at least.</summary>
public class UpdatableValueSimple : Component
{
    const float Share = 20;

    public Text? valueText;

    IFormart format = new DefaultFormat();

    /// <summary>Where it goes.</summary>
    public int currentValue { get; private set; }

    /// <summary>What it shows.</summary>
    public int displayedValue { get; private set; }

    public void SetValue(int value) => currentValue = value;

    public void SetFormatNumber(IFormart format) => this.format = format;

    public void Reset() => currentValue = displayedValue = 0;

    /// <summary>Shows a value at once.</summary>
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
        var difference = (double)currentValue - displayedValue;
        var step = Math.Max(Math.Abs(difference) / Share, 1);
        SetDisplayedValue(Math.Abs(difference) <= step ? currentValue : (int)(displayedValue + Math.Sign(difference) * step));
    }
}
