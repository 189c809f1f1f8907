namespace Vantor.GalleryGrid;

/// <summary>One cell of the placement grid. It is visible only while it marks a valid or an invalid position.</summary>
public class GridCell(SceneObject gridHolder, Vector3 localPosition)
{
    /// <summary>The coloured tile. It is created when the cell is marked for the first time.</summary>
    ModelView? spriteRenderer;

    /// <summary>The items that cover the cell, in the order in which they were added.</summary>
    public readonly List<ItemGridObject> items = [];

    /// <summary>Shows the cell as a coloured tile, or hides it.</summary>
    /// <param name="tile">The model of the coloured tile. Null hides the cell.</param>
    public void ShowTile(string? tile)
    {
        if (tile is null)
        {
            spriteRenderer?.IsVisible = false;
            return;
        }

        spriteRenderer ??= CreateTile();
        spriteRenderer.IsVisible = true;
        spriteRenderer.ModelName = tile;
    }

    ModelView CreateTile()
    {
        var tileObject = new SceneObject("cell", gridHolder) { LocalPosition = localPosition };
        return tileObject.Add<ModelView>(static view => view.CastsShadow = false);
    }
}
