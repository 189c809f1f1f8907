namespace Vantor;

/// <summary>Remembers by how much the piggy bank changed last.</summary>
public class PiggyBankFeedbackTrack : BaseScriptableObject
{
    public int lastVariation;
}
