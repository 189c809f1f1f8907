namespace Vantor.UI;

/// <summary>Copies the size of one rectangle to another.</summary>
public class CopySizeRectTransform : Component
{
    public AnchoredRect? referenceRect;

    /// <summary>The rectangle whose size is changed. Null stands for the rectangle of this component's object.</summary>
    public AnchoredRect? editRect;

    public bool setWidth;
    public bool setHeight;

    /// <summary>True if the size of <see cref="referenceRect"/> is copied to <see cref="editRect"/> again whenever it changes.</summary>
    public bool updateSize;

    protected override void OnStarted() => editRect ??= Rect;

    protected override void OnStep()
    {
        if (updateSize && NeedUpdate())
            CopySizeRect();
    }

    public void SetReferenceRectTransform(AnchoredRect rect) => referenceRect = rect;

    public void SetEditRectTransform(AnchoredRect rect) => editRect = rect;

    /// <summary>Checks whether the two rectangles differ in a size that is copied.</summary>
    public bool NeedUpdate()
    {
        if (referenceRect is null || editRect is null)
            return false;

        var isWidthDifferent = setWidth && referenceRect.Width != editRect.Width;
        var isHeightDifferent = setHeight && referenceRect.Height != editRect.Height;
        return isWidthDifferent || isHeightDifferent;
    }

    public void CopySizeRect()
    {
        if (referenceRect is null || editRect is null)
            return;

        var width = setWidth ? referenceRect.Width : editRect.Width;
        var height = setHeight ? referenceRect.Height : editRect.Height;
        editRect.Size = new Vector2(width, height);
    }
}
