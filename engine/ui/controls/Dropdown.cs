namespace Engine;

/// <summary>A control that shows one of several options. A tap opens the list of all options, above everything else.</summary>
public sealed class Dropdown : Control, IClickable
{
    const int ListSortOrder = 30000;
    const float ListGap = 6;

    int selectedIndex = -1;
    OptionList? list;

    public List<string> Options { get; } = [];

    /// <summary>The text that shows the chosen option.</summary>
    public Text SelectedOptionText { get; set; } = null!;

    /// <summary>A function that builds the open list under a parent. Each option in it must call <see cref="SelectOption"/> when it is tapped.</summary>
    public Func<Dropdown, SceneObject, SceneObject> BuildOptionListUnderParent { get; set; } = null!;

    public CallbackList<int> SelectionChanged { get; } = new();

    public bool IsListOpen => list.NullIfDestroyed() is not null;

    /// <summary>The index of the chosen option; -1 for none.</summary>
    public int SelectedIndex
    {
        get => selectedIndex;
        set
        {
            value = Math.Clamp(value, -1, Options.Count - 1);
            SelectedOptionText.Content = value < 0 ? "" : Options[value];
            if (this.selectedIndex == value)
                return;

            this.selectedIndex = value;
            SelectionChanged.Invoke(value);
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

        using (World.DelayComponentCreation())
        {
            var canvas = Canvas.Create($"{Object.Name} options", ListSortOrder);
            canvas.Object.MoveTo(Object.Scene!);
            list = canvas.Object.Add<OptionList>(open => open.Owner = this);
        }

        list.Build();
        World.Ui.Input.SelectedObject = list.Object;
    }

    public void CloseList()
    {
        if (list.NullIfDestroyed() is not { } open)
            return;

        list = null;
        if (World.Ui.Input.SelectedObject == open.Object)
            World.Ui.Input.SelectedObject = null;
        open.Object.Destroy();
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

        public void Build()
        {
            panel?.Destroy();
            if (Object.Get<BoxGraphic>() is null)
                Object.Add<BoxGraphic>(shape => shape.Style = BoxStyle.Plain with { FillColour = Colour.Transparent });
            panel = Owner.BuildOptionListUnderParent(Owner, Object);
            World.Ui.UpdateLayouts();
            var scale = Object.WorldScale.X;
            var field = Owner.Rect.WorldBounds;
            var size = panel.Rect!.Size;
            var below = field.Min.Y / scale - ListGap - size.Y;
            panel.Rect.PlaceAtAnchor(Vector2.Zero, size,
                new(field.Min.X / scale, below >= ListGap ? below : MathF.Min(field.Max.Y / scale + ListGap, Rect.Height - size.Y)));
        }

        void ISelectable.OnSelected(bool isSelected) { }

        void IClickable.OnClick(Pointer pointer) => Owner.CloseList();

        void IKeyReceiver.OnKeys(Input input)
        {
            if (input.WasPressed(Key.Escape) || input.WasPressed(Key.Enter))
            {
                input.Consume(Key.Escape);
                input.Consume(Key.Enter);
                Owner.CloseList();
                return;
            }

            var direction = (input.PressedKeys.Contains(Key.Down) ? 1 : 0) - (input.PressedKeys.Contains(Key.Up) ? 1 : 0);
            if (direction == 0)
                return;

            Owner.SelectedIndex = Math.Clamp(Owner.SelectedIndex + direction, 0, Owner.Options.Count - 1);
            Build();
        }
    }
}
