namespace Vantor.SettingsData;

/// <summary>Has no values of its own: each auction brings those of its guesses.</summary>
public class SettingsGuessThePriceGameplayData : BaseData;
