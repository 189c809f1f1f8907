namespace Vantor;

/// <summary>The input for an amount of coins or of a material. The player taps the buttons or types the amount.</summary>
public sealed class CurrencyOfferInput : CustomOfferInput<int>
{
    public TextField inputField = null!;

    protected override void OnCreated()
    {
        base.OnCreated();
        inputField.Changed.Add(ApplyWhileTyping);
        inputField.EditEnded.Add(OnEndEdit);
    }

    /// <summary>Applies each typed digit immediately, so that the seller reacts to the amount while the player is still typing.</summary>
    void ApplyWhileTyping(string text)
    {
        DropLeadingZeros(text);
        OnEndEdit(text);
    }

    /// <summary>Removes the zero that was in the field before the player typed a number behind it.</summary>
    void DropLeadingZeros(string text)
    {
        if (text.Length <= 1 || text[0] != '0')
            return;

        var number = text.TrimStart('0');
        inputField.Content = number.Length > 0 ? number : "0";
    }

    /// <summary>Applies the typed amount. If the text isn't a number or the number is too large, applies the lowest allowed amount.</summary>
    public void OnEndEdit(string text)
    {
        var isAllowed = int.TryParse(text, CultureInfo.InvariantCulture, out var number) && number <= maxValue;
        amount = isAllowed ? Math.Max(minValue, number) : minValue;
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
