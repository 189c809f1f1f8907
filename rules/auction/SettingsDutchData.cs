namespace Vantor.SettingsData;

/// <summary>Prices for entering a Dutch auction, which the game doesn't charge.
/// The player pays the prices in <see cref="SettingsAuctionData.entrances" /> instead.</summary>
public class SettingsDutchData
{
    public List<CostData> prices = [];
}
