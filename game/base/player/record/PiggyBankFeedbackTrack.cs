namespace Vantor;

/// <summary>Holds the last change of the amount in the piggy bank, until the player has seen it. 0 if there is none.</summary>
public class PiggyBankFeedbackTrack : BaseScriptableObject
{
    public int lastVariation;
}
