namespace Vantor.GalleryGrid;

/// <summary>One cell of the placement grid. It is visible only while it marks a valid or an invalid position.</summary>
public class GridCell(SceneObject gridHolder, Vector3 localPosition)
{
    ModelView? spriteRenderer;

    /// <summary>The items that cover the cell, in the order in which they were added.</summary>
    public readonly List<ItemGridObject> items = [];

    /// <summary>Shows the cell as a coloured tile, or hides it.</summary>
    /// <param name="tile">The model of the coloured tile. Null hides the cell.</param>
    public void ShowTile(string? tile)
    {
        if (spriteRenderer is null && tile is null)
            return;

        spriteRenderer ??= new SceneObject("cell", gridHolder) { LocalPosition = localPosition }.Add<ModelView>(static view => view.CastsShadow = false);
        spriteRenderer.IsVisible = tile is not null;
        if (tile is not null)
            spriteRenderer.ModelName = tile;
    }
}
