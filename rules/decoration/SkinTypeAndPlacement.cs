namespace Vantor.RuntimeData;

/// <summary>All places that use a skin of this type.</summary>
public class SkinTypeAndPlacement
{
    public SkinType type;
    public List<SkinPlacementData> placement = [];
}
