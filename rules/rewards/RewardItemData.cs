namespace Vantor;

/// <summary>One item as a reward.</summary>
public class RewardItemData
{
    public string itemId = "";
}
