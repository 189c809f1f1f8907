namespace Vantor;

/// <summary>Applies the language that the player has selected.</summary>
public class LanguageInitializationController : InitializationSystem
{
    protected override Task<bool> Initialize()
    {
        var configs = GameData.PlayerConfigs;

        // the current language counts as selected until the player selects another one
        if (configs.languageCode.Length == 0)
            configs.languageCode = StringTables.Language;

        var hasTextsInLanguage = StringTables.Languages.Contains(configs.languageCode);
        if (hasTextsInLanguage)
            StringTables.Language = configs.languageCode;
        return Task.FromResult(true);
    }
}
