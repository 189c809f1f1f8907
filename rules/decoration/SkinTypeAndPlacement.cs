namespace Vantor.RuntimeData;

/// <summary>A type of skin, and all places where the player uses skins of this type.</summary>
public class SkinTypeAndPlacement
{
    public SkinType type;
    public List<SkinPlacementData> placement = [];
}
