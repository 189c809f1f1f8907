namespace Vantor.SettingsData;

/// <summary>The characters at the stalls of the flea market. The server can't change these settings.</summary>
public class SettingsFleaMarketCharactersData : BaseData
{
    public CharacterType[] characterTypeArray =
        [CharacterType.MAYA, CharacterType.LEE, CharacterType.ZAIRE, CharacterType.MERCEDES,
            CharacterType.CHRISTIAN, CharacterType.KAREN, CharacterType.JAVIER];

    /// <summary>Returns the character at a stall. Unknown stalls have the same character as the first.</summary>
    public CharacterType GetCharcterType(int index) => characterTypeArray[index >= 0 && index < characterTypeArray.Length ? index : 0];
}

public class SettingsFleaMarketCharactersScriptable : SettingsScriptable<SettingsFleaMarketCharactersData>;
