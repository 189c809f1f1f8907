namespace Vantor.SettingsData;

public class SettingsClassicAuctionGameplayScriptable() : SettingsSectionScriptable<SettingsClassicAuctionGameplayData>("ClassicAuctionGameplayConfig");

public class SettingsGuessThePriceGameplayScriptable() : SettingsSectionScriptable<SettingsGuessThePriceGameplayData>("GuessThePriceGameplayConfig");

public class SettingsDutchAuctionGameplayScriptable() : SettingsSectionScriptable<SettingsDutchAuctionGameplayData>("DutchAuctionGameplayConfig");

public class SettingsBidderBotScriptable() : SettingsSectionScriptable<SettingsBidderBotData>("BidderBotConfig");

public class SettingsPowerUpScriptable() : SettingsSectionScriptable<PowerUpConfigs>("PowerUpConfig");

public class SettingsPowerUpOffersScriptable() : SettingsSectionScriptable<PowerUpOffersData>("PowerUpOffersConfig");

public class SettingsAuctionExperienceScriptable() : SettingsSectionScriptable<SettingsAuctionExperienceData>("AuctionExperienceConfig");

public class SettingsBoxesScriptable() : SettingsSectionScriptable<SettingsBoxesData>("BoxesConfig");

public class SettingsHaulScriptable() : SettingsSectionScriptable<SettingsHaulData>("HaulConfig");
