namespace Vantor.RuntimeData;

/// <summary>Whether the player has already used a free action.</summary>
public class TutorialFreeChargeData
{
    public TutorialFreeChargeType ftueFreeId;
    public bool used;
}
