namespace Vantor.SettingsData;

/// <summary>The common settings of all guess-the-price auctions.
/// They are empty, because each auction has its own <see cref="SettingsGuessThePriceData" />.</summary>
public class SettingsGuessThePriceGameplayData : BaseData;
