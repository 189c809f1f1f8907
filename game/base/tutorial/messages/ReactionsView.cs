namespace Vantor.UI;

/// <summary>Shows the symbol of a character's current expression beside the portrait.</summary>
public class ReactionsView : Component
{
    public Dictionary<ExpressionType, SceneObject> reactionsDictionary = [];
    public Dictionary<ExpressionType, ExtraObjects> extraObjects = [];

    public void SetReaction(ExpressionType expression)
    {
        DisableReactions();
        if (reactionsDictionary.GetValueOrDefault(expression) is { } reaction)
        {
            reaction.SetActive(true);
            reaction.LocalScale = new(0.2f);
            reaction.TweenScale(Vector3.One, 0.28f, Ease.BackOut);
        }

        extraObjects.GetValueOrDefault(expression)?.objects.ForEach(static extraObject => extraObject.SetActive(true));
    }

    public void DisableReactions()
    {
        foreach (var reactionObject in reactionsDictionary.Values.Concat(extraObjects.Values.SelectMany(static extra => extra.objects)))
            reactionObject.SetActive(false);
    }

    /// <summary>Additional objects that are shown while a character has a certain facial expression.</summary>
    public record ExtraObjects(List<SceneObject> objects);
}
