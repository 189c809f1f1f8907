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

    public bool NeedUpdate() => (referenceRect, editRect) is ({ } from, { } to)
        && ((setWidth && from.Width != to.Width) || (setHeight && from.Height != to.Height));

    public void CopySizeRect()
    {
        if ((referenceRect, editRect) is ({ } from, { } to))
            to.Size = new Vector2(setWidth ? from.Width : to.Width, setHeight ? from.Height : to.Height);
    }
}
