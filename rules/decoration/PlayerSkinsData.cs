namespace Vantor.RuntimeData;

/// <summary>The skins that a player owns, and where they are applied.</summary>
public class PlayerSkinsData
{
    public List<SkinData> unlocked = [];
    public List<SkinTypeAndPlacement> applied = [];
}
