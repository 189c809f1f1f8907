namespace Vantor;

/// <summary>Applies the language that the player has selected.</summary>
public class LanguageInitializationController : InitializationSystem
{
    protected override Task<bool> Initialize()
    {
        var configs = GameData.PlayerConfigs;

        // a player who hasn't selected a language keeps the current one
        if (configs.languageCode.Length == 0)
            configs.languageCode = StringTables.Language;

        var hasTextsInLanguage = StringTables.Languages.Contains(configs.languageCode);
        if (hasTextsInLanguage)
            StringTables.Language = configs.languageCode;
        return Task.FromResult(true);
    }
}
