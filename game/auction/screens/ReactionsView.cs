namespace Vantor.UI;

/// <summary>A small picture that bursts out of somebody: anger, joy, doubt.</summary>
public class ReactionsView : Component
{
    public Dictionary<ExpressionType, SceneObject> reactions = [];

    public void DisableReactions()
    {
        foreach (var reaction in reactions.Values)
            reaction.SetActive(false);
    }

    public void SetReaction(ExpressionType expression)
    {
        DisableReactions();
        if (!reactions.TryGetValue(expression, out var reaction))
            return;
        reaction.SetActive(true);
        reaction.LocalScale = new(0.2f);
        reaction.TweenScale(Vector3.One, 0.28f, Ease.BackOut);
    }
}
