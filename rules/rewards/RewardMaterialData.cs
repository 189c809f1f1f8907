namespace Vantor;

/// <summary>Materials won by dismantling.</summary>
public class RewardMaterialData
{
    public int amount;
    public CurrencyType materialType;
}
