namespace Vantor.RuntimeData;

/// <summary>All places of one kind that wear a skin.</summary>
public class SkinTypeAndPlacement
{
    public SkinType type;
    public List<SkinPlacementData> placement = [];
}
