namespace Vantor;

/// <summary>Coins or a material; the amount can also be typed.</summary>
public sealed class CurrencyOfferInput : CustomOfferInput<int>
{
    public TextField inputField = null!;

    protected override void OnCreated()
    {
        base.OnCreated();
        inputField.Ended.Add(OnEndEdit);
    }

    /// <summary>More than the player has is taken for a slip.</summary>
    public void OnEndEdit(string text)
    {
        var typed = int.TryParse(text, CultureInfo.InvariantCulture, out var number) && number <= maxValue ? number : minValue;
        amount = Math.Max(minValue, typed);
        OnValueChange();
    }

    protected override void Refresh()
    {
        base.Refresh();
        inputField.Content = amount.ToString(CultureInfo.InvariantCulture);
    }

    public override int GetValue() => amount;
}
