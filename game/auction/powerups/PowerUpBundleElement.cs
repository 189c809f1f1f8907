namespace Vantor.UI;

/// <summary>A card that shows one kind of power-up in an offer, with its amount and its description.</summary>
public class PowerUpBundleElement : Component
{
    public Image icon = null!;
    public Text amountText = null!, descriptionText = null!;

    public void Fill(CurrencyType powerUpType, int amount)
    {
        var name = powerUpType.ToString().ToLowerInvariant();
        icon.Picture = Icons.Get(name);
        amountText.Content = amount.ToString(CultureInfo.InvariantCulture);
        descriptionText.Content = StringTables.Get(TextTables.Auction, $"{name}_description");
    }
}
