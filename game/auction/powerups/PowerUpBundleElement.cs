namespace Vantor.UI;

/// <summary>One kind of help in an offer, and how many.</summary>
public class PowerUpBundleElement : Component
{
    public Image icon = null!;
    public Text amountText = null!;

    public void Fill(CurrencyType powerUpType, int amount)
    {
        icon.Picture = Icons.Get(powerUpType.ToString().ToLowerInvariant());
        amountText.Content = amount.ToString(CultureInfo.InvariantCulture);
    }
}
