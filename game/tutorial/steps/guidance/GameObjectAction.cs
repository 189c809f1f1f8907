namespace Vantor.Tutorial;

/// <summary>Base class for actions that a tutorial step applies to objects of the scene.</summary>
public abstract class GameObjectAction
{
    /// <summary>Applies the action to all objects. Called once, when the step runs.</summary>
    public abstract void ActiveAction(List<SceneObject> objects);
}

/// <summary>Removes objects from the scene.</summary>
public class DestroyGameObjectAction : GameObjectAction
{
    public override void ActiveAction(List<SceneObject> objects) => objects.ForEach(static target => target.Destroy());
}

/// <summary>Switches objects on or off.</summary>
public class ActiveGameObjectAction : GameObjectAction
{
    public bool isActive;

    public override void ActiveAction(List<SceneObject> objects) => objects.ForEach(target => target.SetActive(isActive));
}

/// <summary>Shows or hides objects that have a transition.</summary>
public class SetGroupTransition : GameObjectAction
{
    public TransitionType transitionType;

    /// <summary>True to show the objects, false to hide them.</summary>
    public bool enable = true;

    /// <summary>Shows or hides the objects, as <see cref="enable"/> says. Skips objects without a transition.</summary>
    public override void ActiveAction(List<SceneObject> objects)
    {
        foreach (var target in objects)
        {
            var transition = target.Get<GroupTransition>();
            if (transition is null)
                continue;

            // otherwise an inactive object would stay invisible
            target.SetActive(true);
            SetVisible(transition, isVisible: enable);
        }
    }

    /// <summary>Shows or hides an object, with an animation or immediately.</summary>
    void SetVisible(GroupTransition transition, bool isVisible)
    {
        var isAnimated = transitionType != TransitionType.STATE;
        if (!isAnimated)
        {
            transition.SetState(isVisible);
            return;
        }

        // the animation begins in the opposite state
        transition.SetState(!isVisible);
        transition.DoTween(isVisible);
    }

    /// <summary>How the objects appear or disappear: TWEEN with an animation, STATE immediately.</summary>
    public enum TransitionType
    {
        TWEEN = 0,
        STATE = 1,
    }
}

/// <summary>A tutorial action that replaces the texts on certain objects of the scene with <see cref="localizedString"/>.</summary>
public class OverrideLocalization : GameObjectAction
{
    public LocalizedText localizedString;

    public override void ActiveAction(List<SceneObject> objects)
    {
        foreach (var target in objects)
            target.Get<LocalizedTextBinding>()?.SetText(localizedString, []);
    }
}
