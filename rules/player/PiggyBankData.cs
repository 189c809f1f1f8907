namespace Vantor.RuntimeData;

/// <summary>What a player has saved up and may buy.</summary>
public class PiggyBankData
{
    public string? piggyId;
    public DateTime? dateStarted;
    public int currentAmount;
    public bool bought;
    public bool isDismissed;
}
