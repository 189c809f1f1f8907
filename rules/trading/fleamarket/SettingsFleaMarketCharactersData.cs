namespace Vantor.SettingsData;

/// <summary>Who stands at the stalls of the flea market. No server changes it.</summary>
public class SettingsFleaMarketCharactersData : BaseData
{
    public CharacterType[] characterTypeArray =
        [CharacterType.MAYA, CharacterType.LEE, CharacterType.ZAIRE, CharacterType.MERCEDES, CharacterType.CHRISTIAN, CharacterType.KAREN, CharacterType.JAVIER];

    /// <summary>Whoever has the first stall also has those that nobody knows.</summary>
    public CharacterType GetCharcterType(int index) => characterTypeArray[index >= 0 && index < characterTypeArray.Length ? index : 0];
}

public class SettingsFleaMarketCharactersScriptable : SettingsScriptable<SettingsFleaMarketCharactersData>;
