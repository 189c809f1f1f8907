namespace Vantor.Tutorial;

/// <summary>Decides once, when its stage is built, whether a step belongs to it.</summary>
public abstract class TutorialCondition
{
    public abstract bool CheckCondition();
}
