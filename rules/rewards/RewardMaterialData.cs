namespace Vantor;

/// <summary>The materials that the player gets for dismantling an item.</summary>
public class RewardMaterialData
{
    public int amount;
    public CurrencyType materialType;
}
