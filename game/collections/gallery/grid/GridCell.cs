namespace Vantor.GalleryGrid;

/// <summary>One cell of a space. It is seen only while it tells the player something.</summary>
public class GridCell(SceneObject gridHolder, Vector3 place)
{
    ModelView? spriteRenderer;

    /// <summary>The finds that cover it, in the order in which they came.</summary>
    public readonly List<ItemGridObject> items = [];

    /// <param name="tile">The model of its colour; none hides it.</param>
    public void Paint(string? tile)
    {
        if (spriteRenderer is null && tile is null)
            return;
        spriteRenderer ??= new SceneObject("cell", gridHolder) { LocalPosition = place }.Add<ModelView>(static view => view.CastsShadow = false);
        spriteRenderer.IsVisible = tile is not null;
        if (tile is not null)
            spriteRenderer.ModelName = tile;
    }
}
