namespace Vantor;

/// <summary>How much of one thing the player puts into his bargain. A held button counts ever faster.</summary>
public abstract class OfferInputBase : Component
{
    const float RepeatsAfter = 0.4f, Repeats = 0.09f;
    const int Million = 1_000_000;

    public Button moreButton = null!, lessButton = null!;
    public Text? amountText, maxValueText;
    public LocalizedText maxValueFormatString;

    double nextRepeat;
    int held, repeats;

    protected int maxValue { get; private set; }
    protected int minValue { get; private set; }
    protected int amount { get; set; }

    public event Action? OnValueChangeEvent;

    protected override void OnCreated()
    {
        moreButton.Clicked.Add(OnMoreClick);
        lessButton.Clicked.Add(OnLessClick);
        moreButton.Held = isDown => Hold(isDown ? 1 : 0);
        lessButton.Held = isDown => Hold(isDown ? -1 : 0);
    }

    void Hold(int way) => (held, repeats, nextRepeat) = (way, 0, World.Time.Now + RepeatsAfter);

    protected override void OnStep()
    {
        if (held == 0 || World.Time.Now < nextRepeat)
            return;
        nextRepeat = World.Time.Now + Repeats;
        // the first ones go by one, later ones by ten and more, but never by much of all that he has
        var step = (int)MathF.Pow(10, Math.Min(3, ++repeats / 6));
        while (step > 1 && step > maxValue / 20)
            step /= 10;
        Change(held * step);
    }

    void Change(int by)
    {
        var changed = Math.Clamp(amount + by, minValue, Math.Max(minValue, maxValue));
        if (changed == amount)
            return;
        amount = changed;
        OnValueChange();
    }

    protected virtual void OnMoreClick() => Change(1);

    protected virtual void OnLessClick() => Change(-1);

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

/// <summary>An input whose value is more than a number.</summary>
public abstract class CustomOfferInput<T> : OfferInputBase
{
    public abstract T GetValue();
}
