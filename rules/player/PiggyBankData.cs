namespace Vantor.RuntimeData;

/// <summary>The player's piggy bank. It fills while the player plays, and its content can then be bought.</summary>
public class PiggyBankData
{
    public string? piggyId;
    public DateTime? dateStarted;
    public int currentAmount;
    public bool bought;
    public bool isDismissed;
}
