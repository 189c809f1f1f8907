namespace Vantor.Tutorial;

/// <summary>A condition that decides whether a step is part of its stage. It is checked once, when the stage is built.</summary>
public abstract class TutorialCondition
{
    public abstract bool CheckCondition();
}
