namespace Vantor;

/// <summary>An input for the amount of one currency, material or item in the player's offer.</summary>
public abstract class OfferInputBase : Component
{
    const int AbbreviationLimit = 1_000_000;

    public Button moreButton = null!, lessButton = null!;
    public Text? amountText, maxValueText;

    /// <summary>The text that shows the highest allowed amount.</summary>
    public LocalizedText maxValueFormatString;

    protected int maxValue { get; private set; }
    protected int minValue { get; private set; }
    protected int amount { get; set; }

    public event Action? OnValueChangeEvent;

    protected override void OnCreated()
    {
        RepeatButton.AddTo(moreButton, OnMoreClick, ChangeAmount, GetRepeatLimit);
        RepeatButton.AddTo(lessButton, OnLessClick, difference => ChangeAmount(-difference), GetRepeatLimit);
    }

    /// <summary>
    /// Returns the limit from which a held <see cref="RepeatButton"/> calculates its steps: 20 times the current amount, but at most the highest allowed
    /// amount.
    /// </summary>
    int GetRepeatLimit() => (int)Math.Min(maxValue, 20L * amount);

    /// <summary>Raises the amount, or lowers it if the difference is negative, but keeps it within the limits.</summary>
    protected void ChangeAmount(int difference)
    {
        var highestAmount = Math.Max(minValue, maxValue);
        var newAmount = Math.Clamp(amount + difference, minValue, highestAmount);
        if (newAmount == amount)
            return;

        amount = newAmount;
        OnValueChange();
    }

    protected virtual void OnMoreClick() => ChangeAmount(1);

    protected virtual void OnLessClick() => ChangeAmount(-1);

    protected virtual void OnValueChange()
    {
        Refresh();
        OnValueChangeEvent?.Invoke();
    }

    public virtual void ResetInput()
    {
        amount = 0;
        Refresh();
    }

    /// <summary>Shows the amount and its limit, and disables a button that can't change the amount any further.</summary>
    protected virtual void Refresh()
    {
        moreButton.IsInteractable = amount < maxValue;
        lessButton.IsInteractable = amount > minValue;
        amountText?.Content = amount.ToString(CultureInfo.InvariantCulture);

        var maxAmount = HelperConvertAndFormat.FormatNumber(maxValue, abbreviate: maxValue >= AbbreviationLimit);
        maxValueText?.Content = maxValueFormatString.GetText(maxAmount);
    }

    /// <summary>Sets the limits, and adjusts the current amount to them.</summary>
    public void SetMaxAndMinValue(int minValue, int maxValue)
    {
        this.minValue = minValue;
        this.maxValue = maxValue;
        amount = Math.Max(minValue, Math.Min(amount, maxValue));
        Refresh();
    }

    public int GetAmount() => amount;
}

/// <summary>An input for a part of the player's offer. The value of the input is a <typeparamref name="T"/>.</summary>
public abstract class CustomOfferInput<T> : OfferInputBase
{
    public abstract T GetValue();
}
