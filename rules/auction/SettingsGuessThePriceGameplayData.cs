namespace Vantor.SettingsData;

/// <summary>This section has no settings of its own, because each auction has its own <see cref="SettingsGuessThePriceData" />.</summary>
public class SettingsGuessThePriceGameplayData : BaseData;
