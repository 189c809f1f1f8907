namespace Vantor;

/// <summary>Applies the language that the player has selected.</summary>
public class LanguageInitializationController : InitializationSystem
{
    protected override Task<bool> Initialize()
    {
        var configs = GameData.PlayerConfigs;
        if (configs.languageCode.Length == 0)
            configs.languageCode = StringTables.Language;
        if (StringTables.Languages.Contains(configs.languageCode))
            StringTables.Language = configs.languageCode;
        return Task.FromResult(true);
    }
}
