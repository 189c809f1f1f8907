namespace Vantor.Tutorial;

/// <summary>A condition that decides whether a step is part of its tutorial stage. It is only checked once, before the stage starts.</summary>
public abstract class TutorialCondition
{
    public abstract bool CheckCondition();
}
