namespace Vantor.Tutorial;

/// <summary>Base class for actions that a tutorial step applies to objects of the scene.</summary>
public abstract class GameObjectAction
{
    public abstract void ActiveAction(List<SceneObject> objects);
}

public class DestroyGameObjectAction : GameObjectAction
{
    public override void ActiveAction(List<SceneObject> objects) => objects.ForEach(static target => target.Destroy());
}

public class ActiveGameObjectAction : GameObjectAction
{
    public bool isActive;

    public override void ActiveAction(List<SceneObject> objects) => objects.ForEach(target => target.SetActive(isActive));
}

/// <summary>Shows or hides objects that have a transition.</summary>
public class SetGroupTransition : GameObjectAction
{
    public TransitionType transitionType;
    public bool enable = true;

    public override void ActiveAction(List<SceneObject> objects)
    {
        foreach (var target in objects)
            if (target.Get<GroupTransition>() is { } group)
            {
                target.SetActive(true);
                group.SetState(transitionType == TransitionType.STATE ? enable : !enable);
                if (transitionType == TransitionType.TWEEN)
                    group.DoTween(enable);
            }
    }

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
