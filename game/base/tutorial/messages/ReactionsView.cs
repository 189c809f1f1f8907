namespace Vantor.UI;

/// <summary>Shows the symbol of a character's current expression beside the portrait.</summary>
public class ReactionsView : Component
{
    /// <summary>The symbol for each expression.</summary>
    public Dictionary<ExpressionType, SceneObject> reactionsDictionary = [];
    public Dictionary<ExpressionType, ExtraObjects> extraObjects = [];

    /// <summary>Shows the symbol of this expression, if there is one, and hides all others.</summary>
    public void SetReaction(ExpressionType expression)
    {
        DisableReactions();
        if (reactionsDictionary.GetValueOrDefault(expression) is { } symbol)
        {
            // the symbol grows from a fifth of its size
            symbol.SetActive(true);
            symbol.LocalScale = new(0.2f);
            symbol.TweenScale(Vector3.One, seconds: 0.28f, Ease.BackOut);
        }

        // some expressions also have objects that don't grow
        extraObjects.GetValueOrDefault(expression)?.objects.ForEach(static extraObject => extraObject.SetActive(true));
    }

    public void DisableReactions()
    {
        var allExtraObjects = extraObjects.Values.SelectMany(static extra => extra.objects);
        foreach (var reactionObject in reactionsDictionary.Values.Concat(allExtraObjects))
            reactionObject.SetActive(false);
    }

    /// <summary>Additional objects that are shown while a character has a certain facial expression.</summary>
    public record ExtraObjects(List<SceneObject> objects);
}
