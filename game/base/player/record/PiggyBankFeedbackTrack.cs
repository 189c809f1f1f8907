namespace Vantor;

/// <summary>Holds the last change of the amount in the piggy bank.</summary>
public class PiggyBankFeedbackTrack : BaseScriptableObject
{
    public int lastVariation;
}
