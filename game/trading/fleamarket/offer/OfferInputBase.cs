namespace Vantor;

/// <summary>Input for the amount of one currency, material or item in the player's offer.</summary>
public abstract class OfferInputBase : Component
{
    const int Million = 1_000_000;

    public Button moreButton = null!, lessButton = null!;
    public Text? amountText, maxValueText;
    public LocalizedText maxValueFormatString;

    protected int maxValue { get; private set; }
    protected int minValue { get; private set; }
    protected int amount { get; set; }

    public event Action? OnValueChangeEvent;

    protected override void OnCreated()
    {
        RepeatButton.AddTo(moreButton, OnMoreClick, ChangeAmount, GetStepTotal);
        RepeatButton.AddTo(lessButton, OnLessClick, by => ChangeAmount(-by), GetStepTotal);
    }

    /// <summary>
    /// Returns the total that sets the step size of a held button. It depends on the current amount, so that a rich player can still offer a little.
    /// </summary>
    int GetStepTotal() => (int)Math.Min(maxValue, 20L * amount);

    void ChangeAmount(int by)
    {
        var changed = Math.Clamp(amount + by, minValue, Math.Max(minValue, maxValue));
        if (changed == amount)
            return;
        amount = changed;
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

    protected virtual void Refresh()
    {
        moreButton.Interactable = amount < maxValue;
        lessButton.Interactable = amount > minValue;
        amountText?.Content = amount.ToString(CultureInfo.InvariantCulture);
        maxValueText?.Content = maxValueFormatString.Get(HelperConvertAndFormat.FormatNumber(maxValue, abbreviate: maxValue >= Million));
    }

    public void SetMaxAndMinValue(int minValue, int maxValue)
    {
        (this.minValue, this.maxValue) = (minValue, maxValue);
        amount = Math.Max(minValue, Math.Min(amount, maxValue));
        Refresh();
    }

    public int GetAmount() => amount;
}

/// <summary>An offer input that returns its value as a <typeparamref name="T"/>.</summary>
public abstract class CustomOfferInput<T> : OfferInputBase
{
    public abstract T GetValue();
}
