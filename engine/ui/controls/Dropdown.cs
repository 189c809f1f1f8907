namespace Engine;

/// <summary>A control that shows one of several options. A tap opens the list of all options, above everything else.</summary>
public sealed class Dropdown : Control, IClickable
{
    // the list is drawn above all other canvases
    const int ListSortOrder = 30000;

    // the distance between the dropdown and its open list, and the smallest distance of the list from the lower edge of the screen
    const float ListGap = 6;

    int selectedIndex = -1;
    OptionList? list;

    public List<string> Options { get; } = [];

    /// <summary>The text that shows the selected option.</summary>
    public Text SelectedOptionText { get; set; } = null!;

    /// <summary>A function that builds the open list under a parent. Each option in it must call <see cref="SelectOption"/> when it is tapped.</summary>
    public Func<Dropdown, SceneObject, SceneObject> BuildOptionListUnderParent { get; set; } = null!;

    public CallbackList<int> SelectionChanged { get; } = new();

    public bool IsListOpen => list.NullIfDestroyed() is not null;

    /// <summary>The index of the selected option; -1 for none.</summary>
    public int SelectedIndex
    {
        get => selectedIndex;
        set
        {
            var newIndex = Math.Clamp(value, -1, Options.Count - 1);
            SelectedOptionText.Content = newIndex < 0 ? "" : Options[newIndex];
            if (newIndex == selectedIndex)
                return;

            selectedIndex = newIndex;
            SelectionChanged.Invoke(newIndex);
        }
    }

    void IClickable.OnClick(Pointer pointer)
    {
        if (IsInteractableInHierarchy)
            OpenList();
    }

    public void SelectOption(int option)
    {
        CloseList();
        SelectedIndex = option;
    }

    public void OpenList()
    {
        if (IsListOpen)
            return;

        // the components begin to work at the end of this block, when the canvas is in the right scene and the list knows its owner
        using (World.DelayComponentCreation())
        {
            var canvas = Canvas.Create($"{Object.Name} options", ListSortOrder);
            canvas.Object.MoveTo(Object.Scene!);
            list = canvas.Object.Add<OptionList>(optionList => optionList.Owner = this);
        }

        list.Build();

        // only the selected object receives the keys
        World.Ui.Input.SelectedObject = list.Object;
    }

    public void CloseList()
    {
        var openList = list.NullIfDestroyed();
        if (openList is null)
            return;

        list = null;
        if (World.Ui.Input.SelectedObject == openList.Object)
            World.Ui.Input.SelectedObject = null;
        openList.Object.Destroy();
    }

    protected internal override void OnDisabled()
    {
        base.OnDisabled();
        CloseList();
    }

    /// <summary>The canvas that holds the open list. Escape, or a tap beside the list, closes it.</summary>
    sealed class OptionList : Component, ISelectable, IKeyReceiver, IClickable
    {
        SceneObject? panel;

        public Dropdown Owner { get; set; } = null!;

        /// <summary>Builds the list of options, or builds it again to show another selected option.</summary>
        public void Build()
        {
            // this transparent graphic covers the whole screen, and receives the taps beside the list
            if (Object.Get<BoxGraphic>() is null)
                Object.Add<BoxGraphic>(static graphic => graphic.Style = BoxStyle.Plain with { FillColour = Colour.Transparent });

            var listCanvas = Object;
            panel?.Destroy();
            panel = Owner.BuildOptionListUnderParent(Owner, listCanvas);
            World.Ui.UpdateLayouts();
            PlaceAtDropdown(panel.Rect!);
        }

        /// <summary>Places the list below the dropdown, or above it if there isn't enough space below.</summary>
        void PlaceAtDropdown(AnchoredRect listRect)
        {
            var pixelsPerUnit = Object.WorldScale.X;
            var dropdownArea = Owner.Rect.WorldBounds;
            var size = listRect.Size;

            // positions of the list's lower left corner, in units from the lower left corner of the screen
            var x = dropdownArea.Min.X / pixelsPerUnit;
            var yBelow = dropdownArea.Min.Y / pixelsPerUnit - ListGap - size.Y;
            var yAbove = dropdownArea.Max.Y / pixelsPerUnit + ListGap;
            var maxY = Rect.Height - size.Y;

            var fitsBelow = yBelow >= ListGap;
            var y = fitsBelow ? yBelow : MathF.Min(yAbove, maxY);
            listRect.PlaceAtAnchor(Vector2.Zero, size, new(x, y));
        }

        // the list looks the same when it is selected; it is selectable only to receive the keys
        void ISelectable.OnSelected(bool isSelected) { }

        void IClickable.OnClick(Pointer pointer) => Owner.CloseList();

        void IKeyReceiver.OnKeys(Input input)
        {
            if (input.WasPressed(Key.Escape) || input.WasPressed(Key.Enter))
            {
                // otherwise, the page around the dropdown would react to the key too
                input.Consume(Key.Escape);
                input.Consume(Key.Enter);
                Owner.CloseList();
                return;
            }

            // unlike WasPressed, PressedKeys also contains the repetitions of a held key
            var step = 0;
            if (input.PressedKeys.Contains(Key.Down))
                step++;
            if (input.PressedKeys.Contains(Key.Up))
                step--;
            if (step == 0)
                return;

            var lastIndex = Owner.Options.Count - 1;
            Owner.SelectedIndex = Math.Clamp(Owner.SelectedIndex + step, 0, lastIndex);
            Build();
        }
    }
}
