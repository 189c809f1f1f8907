namespace Vantor.Tutorial;

/// <summary>A condition that decides whether a step is part of its tutorial stage. It is only checked once, before the stage starts.</summary>
public abstract class TutorialCondition
{
    /// <summary>Returns whether the step is part of its stage.</summary>
    public abstract bool CheckCondition();
}
