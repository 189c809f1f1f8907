namespace Vantor.SettingsData;

/// <summary>The characters who sell at the stalls of the flea market. The server can't change these settings.</summary>
public class SettingsFleaMarketCharactersData : BaseData
{
    public CharacterType[] characterTypeArray =
        [CharacterType.MAYA, CharacterType.LEE, CharacterType.ZAIRE, CharacterType.MERCEDES,
            CharacterType.CHRISTIAN, CharacterType.KAREN, CharacterType.JAVIER];

    /// <summary>Returns the character who sells at this stall. Stalls without a character of their own have the first one.</summary>
    public CharacterType GetCharcterType(int stallIndex)
    {
        var hasOwnCharacter = stallIndex >= 0 && stallIndex < characterTypeArray.Length;
        return characterTypeArray[hasOwnCharacter ? stallIndex : 0];
    }
}

public class SettingsFleaMarketCharactersScriptable : SettingsScriptable<SettingsFleaMarketCharactersData>;
