namespace Engine;

/// <summary>A control that shows one of several options. A tap opens the list of all options, above everything else.</summary>
public sealed class Dropdown : Control, IClickable
{
    const int AboveEverything = 30000;
    const float Distance = 6;

    int value = -1;
    OptionList? list;

    public List<string> Options { get; } = [];

    /// <summary>The text that shows the chosen option.</summary>
    public Text Label { get; set; } = null!;

    /// <summary>A function that builds the open list under a parent. Each option in it must call <see cref="Choose"/> when it is tapped.</summary>
    public Func<Dropdown, SceneObject, SceneObject> BuildList { get; set; } = null!;

    public CallbackList<int> Changed { get; } = new();

    public bool IsOpen => list.OrNull() is not null;

    /// <summary>The index of the chosen option; -1 for none.</summary>
    public int Value
    {
        get => value;
        set
        {
            value = Math.Clamp(value, -1, Options.Count - 1);
            Label.Content = value < 0 ? "" : Options[value];
            if (this.value == value)
                return;
            this.value = value;
            Changed.Invoke(value);
        }
    }

    void IClickable.OnClick(Pointer pointer)
    {
        if (CanBeUsed)
            Open();
    }

    public void Choose(int option)
    {
        Close();
        Value = option;
    }

    public void Open()
    {
        if (IsOpen)
            return;
        using (World.BeginBuild())
        {
            var canvas = Canvas.Create($"{Object.Name} options", AboveEverything);
            canvas.Object.MoveTo(Object.Scene!);
            list = canvas.Object.Add<OptionList>(open => open.Owner = this);
        }
        list.Build();
        World.Ui.Input.Selected = list.Object;
    }

    public void Close()
    {
        if (list.OrNull() is not { } open)
            return;
        list = null;
        if (World.Ui.Input.Selected == open.Object)
            World.Ui.Input.Selected = null;
        open.Object.Destroy();
    }

    protected internal override void OnDisabled()
    {
        base.OnDisabled();
        Close();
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
                Object.Add<BoxGraphic>(shape => shape.Style = BoxStyle.Plain with { Fill = Colour.Clear });
            panel = Owner.BuildList(Owner, Object);
            World.Ui.UpdateLayouts();
            var scale = Object.WorldScale.X;
            var (field, size) = (Owner.Rect.WorldBounds, panel.Rect!.Size);
            var below = field.Min.Y / scale - Distance - size.Y;
            panel.Rect.PlaceAt(Vector2.Zero, size,
                new(field.Min.X / scale, below >= Distance ? below : MathF.Min(field.Max.Y / scale + Distance, Rect.Height - size.Y)));
        }

        void ISelectable.OnSelected(bool isSelected) { }

        void IClickable.OnClick(Pointer pointer) => Owner.Close();

        void IKeyReceiver.OnKeys(Input input)
        {
            if (input.WasPressed(Key.Escape) || input.WasPressed(Key.Enter))
            {
                input.Consume(Key.Escape);
                input.Consume(Key.Enter);
                Owner.Close();
                return;
            }
            var direction = (input.PressedKeys.Contains(Key.Down) ? 1 : 0) - (input.PressedKeys.Contains(Key.Up) ? 1 : 0);
            if (direction == 0)
                return;
            Owner.Value = Math.Clamp(Owner.Value + direction, 0, Owner.Options.Count - 1);
            Build();
        }
    }
}
