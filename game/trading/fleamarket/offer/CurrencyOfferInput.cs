namespace Vantor;

/// <summary>Input for an amount of coins or of a material. The amount can also be typed.</summary>
public sealed class CurrencyOfferInput : CustomOfferInput<int>
{
    public TextField inputField = null!;

    protected override void OnCreated()
    {
        base.OnCreated();
        inputField.EditEnded.Add(OnEndEdit);
        // updates the owner's face and the scales with each digit, so that the player sees them before he sends the offer
        inputField.Changed.Add(text =>
        {
            DropLeadingZeros(text);
            OnEndEdit(text);
        });
    }

    /// <summary>Removes the leading zero that is left when the player types behind it.</summary>
    void DropLeadingZeros(string text)
    {
        if (text.Length > 1 && text[0] == '0')
            inputField.Content = text.TrimStart('0') is { Length: > 0 } number ? number : "0";
    }

    /// <summary>Applies the typed number. If it is more than the player has, it is replaced by the lowest amount.</summary>
    public void OnEndEdit(string text)
    {
        var typed = int.TryParse(text, CultureInfo.InvariantCulture, out var number) && number <= maxValue ? number : minValue;
        amount = Math.Max(minValue, typed);
        OnValueChange();
    }

    protected override void Refresh()
    {
        base.Refresh();
        if (!inputField.IsEditing)
            inputField.Content = amount.ToString(CultureInfo.InvariantCulture);
    }

    public override int GetValue() => amount;
}
