namespace Vantor;

/// <summary>Applies the language that the player has selected.</summary>
public class LanguageInitializationController : InitializationSystem
{
    protected override Task<bool> Initialize()
    {
        var configs = GameData.PlayerConfigs;
        var hasSelectedLanguage = configs.languageCode.Length > 0;
        if (!hasSelectedLanguage)
            configs.languageCode = StringTables.Language;

        // keeps the current language if the game has no texts in the selected one
        var isAvailable = StringTables.Languages.Contains(configs.languageCode);
        if (isAvailable)
            StringTables.Language = configs.languageCode;
        return Task.FromResult(true);
    }
}
