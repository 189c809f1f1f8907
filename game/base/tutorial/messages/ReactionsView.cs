namespace Vantor.UI;

/// <summary>Shows a symbol beside a portrait for each expression.</summary>
public class ReactionsView : Component
{
    /// <summary>Further objects that are shown with an expression.</summary>
    public record ExtraObjects(List<SceneObject> objects);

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
        extraObjects.GetValueOrDefault(expression)?.objects.ForEach(static one => one.SetActive(true));
    }

    public void DisableReactions()
    {
        foreach (var one in reactionsDictionary.Values.Concat(extraObjects.Values.SelectMany(static extra => extra.objects)))
            one.SetActive(false);
    }
}
