namespace Vantor.Feedbacks;

/// <summary>Sets parameters of an animator.</summary>
public class AnimationFeedback : BaseFeedback
{
    public Animator animator = null!;
    public AnimationSettings[] settings = [];

    public override void PlayFeedback()
    {
        foreach (var parameter in settings)
            switch (parameter.typeVariable)
            {
                case TypeVariable.Trigger:
                    animator.SetTrigger(parameter.name);
                    break;
                case TypeVariable.Bool:
                    animator.SetBool(parameter.name, parameter.boolValue);
                    break;
                case TypeVariable.Float:
                    animator.SetFloat(parameter.name, parameter.floatValue);
                    break;
                case TypeVariable.Int:
                    animator.SetInt(parameter.name, parameter.intValue);
                    break;
            }
    }

    public override void StopFeedback() => animator.Reset();

    public enum TypeVariable
    {
        Trigger = 0,
        Bool = 1,
        Float = 2,
        Int = 3,
    }

    /// <summary>A parameter of the animator, and its new value.</summary>
    public class AnimationSettings
    {
        public string name = "";
        public TypeVariable typeVariable;
        public bool boolValue;
        public float floatValue;
        public int intValue;
    }
}
