namespace Vantor.RuntimeData;

/// <summary>A first use that costs nothing.</summary>
public class TutorialFreeChargeData
{
    public TutorialFreeChargeType ftueFreeId;
    public bool used;
}
