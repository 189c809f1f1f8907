namespace Vantor.UI;

/// <summary>The entry of one item in a list or a slot. In long lists only the cells in view have a face.</summary>
public class ItemCell : Component, IClickable, IPressable, IHoverable
{
    const float PressedScale = 0.95f, HoveredScale = 1.04f;

    public DraggableItem? draggableItem;

    /// <summary>Shows the item; none while the cell is out of view.</summary>
    public UIItemCard? itemUI;
    public SceneObject? lightBox;

    /// <summary>Shows a check mark too when the cell is selected.</summary>
    public bool useSelectImageFeedback;
    public SceneObject? checkImageFeedback;
    public CanvasGroupTransition? canvasGroupFeedback;

    /// <summary>Grows when the cell is selected.</summary>
    public bool useChangeSizeFeedback;
    public ScaleTransition? sizeFeedback;
    public CallbackList<RuntimeItemData> OnSetItemEvent = new();

    /// <summary>Where the face comes from, for cells that have none of their own.</summary>
    public Template<ItemFace>? facePrefab;

    /// <summary>The template that this cell was made of.</summary>
    public Template<ItemCell>? prefab { get; private set; }

    ItemFace? face;
    RuntimeSortFilterData? reason;
    bool showAlert, useFullPrice, isSelected, isGreyed, hidesInfo;

    public RuntimeItemData? runtimeItemData { get; private set; }

    public static ItemCell Create(Template<ItemCell> template, SceneObject parent)
    {
        var cell = template.Take(parent);
        cell.prefab = template;
        return cell;
    }

    /// <summary>Shows an item; ends when its pictures are there.</summary>
    public async Task SetItem(RuntimeItemData item, bool showAlert = false, bool useFullPrice = false)
    {
        (runtimeItemData, this.showAlert, this.useFullPrice) = (item, showAlert, useFullPrice);
        if (itemUI is not null)
            await Show();
        OnSetItemEvent.Invoke(item);
    }

    Task Show()
    {
        var filled = itemUI!.Fill(runtimeItemData!, showAlert, useFullPrice);
        itemUI.SetGreyed(isGreyed);
        itemUI.SetSorterData(reason);
        itemUI.itemInfoButton?.SetActive(!hidesInfo);
        ShowSelection();
        face.OrNone()?.info?.Tell(this);
        ShowPile();
        return filled;
    }

    /// <summary>Gives the cell a face, or takes it back.</summary>
    public void ShowFace(bool isShown)
    {
        if (facePrefab is null || isShown == face.OrNone() is not null)
            return;
        if (!isShown)
        {
            facePrefab.Return(face!);
            (face, itemUI, lightBox) = (null, null, null);
            return;
        }
        face = facePrefab.Take(Object);
        (itemUI, lightBox) = (face.card, face.lightBox);
        face.Object.LocalScale = Vector3.One;
        FitFace();
        if (runtimeItemData is not null)
            Show().Forget();
    }

    /// <summary>What equal finds have in common.</summary>
    internal readonly record struct Likeness(string Kind, ItemState State, AppraisalStatus Appraisal, int Price, bool IsGreyed);

    internal Likeness Kin => new(runtimeItemData!.itemConfigId, runtimeItemData.state, runtimeItemData.appraisalStatus, runtimeItemData.price, isGreyed);

    /// <summary>Its number in the order of its list, which it keeps while it is away.</summary>
    public int Rank { get; set; }

    /// <summary>Its place in its list; equal ones may share it.</summary>
    internal int Place { get; set; }

    /// <summary>The place that it had when the list was last put in order; none while it is away.</summary>
    internal int? SettledAt { get; set; }

    /// <summary>Slides from where it lay, if a neighbour has come or gone.</summary>
    internal void Settle(Vector2 way)
    {
        if (face.OrNone() is { } seen && SettledAt is { } before && Math.Abs(before - Place) == 1)
            ClosingUp.Slide(seen.Object, way);
        SettledAt = Place;
    }

    /// <summary>How many lie here, with this one in front.</summary>
    public int Pile { get; internal set; } = 1;

    internal void ShowPile() => face.OrNone()?.ShowPile(Pile);

    /// <summary>Makes the face as large as the cell allows.</summary>
    public void FitFace()
    {
        if (face is null)
            return;
        var share = Rect.Size / face.Rect.SizeDelta;
        face.Object.LocalScale = new Vector3(MathF.Min(share.X, share.Y));
    }

    void IClickable.OnClick(Pointer pointer)
    {
        if (!ClosingUp.IsUnderway(face.OrNone()?.Object))
            OnClick();
    }

    public void OnClick() => Send(new OnItemCellClicked(this));

    void IPressable.OnPress(Pointer pointer)
    {
        Object.LocalScale = new Vector3(PressedScale);
        draggableItem?.OnPointerDown(pointer);
    }

    void IHoverable.OnHover(bool isOver) => Rest(isOver ? HoveredScale : 1);

    /// <summary>Takes a size, unless the cell is being dragged and has another.</summary>
    void Rest(float scale)
    {
        if (draggableItem is not { IsUnderway: true })
            Object.LocalScale = new Vector3(scale);
    }

    void IPressable.OnRelease(Pointer pointer, bool cancelled)
    {
        Rest(1);
        draggableItem?.OnPointerUp();
    }

    public void SetSelected(bool selected)
    {
        isSelected = selected;
        ShowSelection();
        if (useChangeSizeFeedback)
            sizeFeedback?.DoTween(selected);
    }

    void ShowSelection()
    {
        lightBox?.SetActive(isSelected);
        if (useSelectImageFeedback)
            checkImageFeedback?.SetActive(isSelected);
    }

    public void SetTransparent(bool transparent) => canvasGroupFeedback?.DoTween(!transparent);

    /// <summary>Shows that the item can't be used here and, if told, why.</summary>
    public void DisableItem(RuntimeSortFilterData? sortFilterData)
    {
        (hidesInfo, reason) = (true, sortFilterData);
        draggableItem?.canDrag = false;
        ToggleMaterialState(enable: false);
        itemUI?.DisableItemInfo();
        itemUI?.SetSorterData(sortFilterData);
    }

    /// <summary>Undoes <see cref="DisableItem"/>.</summary>
    public void EnableItem()
    {
        (hidesInfo, reason) = (false, null);
        draggableItem?.canDrag = true;
        ToggleMaterialState(enable: true);
        itemUI?.SetSorterData(null);
    }

    /// <summary>In its colours, or grey.</summary>
    public void ToggleMaterialState(bool enable)
    {
        isGreyed = !enable;
        itemUI?.SetGreyed(isGreyed);
    }

    /// <summary>A slot shows its item without the button for details.</summary>
    public void HideInfo()
    {
        hidesInfo = true;
        itemUI?.DisableItemInfo();
    }
}

/// <summary>What is seen of a cell; it is lent to cells in view.</summary>
public class ItemFace : Component
{
    public UIItemCard card = null!;
    public SceneObject lightBox = null!;

    /// <summary>What a workshop tells of the item from the start.</summary>
    public ItemInfoView? info;

    const float Fan = 2.6f, Step = 2.5f;

    Shape[] below = [];
    Text? countText;
    int count = 1;

    /// <summary>Lets equal cards peep out below this one, and says how many there are with it.</summary>
    public void ShowPile(int count)
    {
        if (count > 1 && countText is null)
            BuildPile();
        for (var index = 0; index < below.Length; index++)
        {
            below[index].Object.SetActive(index < count - 1);
            below[index].Style = card.shapeBackground!.Style;
        }
        countText?.Object.Parent!.SetActive(count > 1);
        if (count != this.count && count > 1)
            countText!.Content = $"×{count}";
        this.count = count;
    }

    void BuildPile()
    {
        below = [Under(1), Under(2)];
        var sign = card.itemBackground!.Object.Child("count").Pinned(new(0.5f, 0), new(44, 24), new(0, -4));
        sign.Painted(Theme.Badge with { Fill = Theme.Ink });
        countText = sign.Text("", Theme.OnGlass with { Size = 16, MinSize = 10, Wraps = false });
        countText.Object.Filling();

        Shape Under(int depth)
        {
            var sheet = Object.Child("below").Pinned(new(0.5f), ItemCards.CellSize);
            sheet.SetAsFirstSibling();
            sheet.Rect!.AnchoredPosition = new(Step * depth);
            sheet.LocalAngles = new(0, 0, -Fan * depth);
            return sheet.Painted(card.shapeBackground!.Style);
        }
    }
}
