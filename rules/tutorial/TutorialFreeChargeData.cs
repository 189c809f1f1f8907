namespace Vantor.RuntimeData;

/// <summary>Whether the player has already used an action that is free the first time.</summary>
public class TutorialFreeChargeData
{
    public TutorialFreeChargeType ftueFreeId;
    public bool used;
}
