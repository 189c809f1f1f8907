namespace Vantor;

/// <summary>Coins or a material; the amount can also be typed.</summary>
public sealed class CurrencyOfferInput : CustomOfferInput<int>
{
    public TextField inputField = null!;

    protected override void OnCreated()
    {
        base.OnCreated();
        inputField.Ended.Add(OnEndEdit);
        // face and scales follow each digit: nobody sends an offer that he hasn't seen on them
        inputField.Changed.Add(text =>
        {
            DropLeadingZeros(text);
            OnEndEdit(text);
        });
    }

    /// <summary>Who writes behind the nought that stood there means no number that begins with it.</summary>
    void DropLeadingZeros(string text)
    {
        if (text.Length > 1 && text[0] == '0')
            inputField.Content = text.TrimStart('0') is { Length: > 0 } number ? number : "0";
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
        if (!inputField.IsEditing)
            inputField.Content = amount.ToString(CultureInfo.InvariantCulture);
    }

    public override int GetValue() => amount;
}
