namespace Tests.Engine.Ui;

/// <summary>Base class for tests of the user interface. Tests tap objects by name, and everything is drawn without a window.</summary>
public abstract class UiTest : WorldTest
{
    protected HeadlessDevice Device { get; } = new();

    protected SceneObject Screen { get; }

    protected UiTest() => Screen = Canvas.Create("screen").Object;

    protected Vector2 GetCentreOf(string name) =>
        (World.Scenes.FindObject(name) ?? throw new InvalidOperationException($"there is no {name}")).Rect!.WorldBounds.Centre;

    protected void Tap(string name) => Tap(GetCentreOf(name));

    protected void Tap(Vector2 position)
    {
        World.Input.AddEvent(new InputEvent(InputKind.PointerDown, position));
        World.Input.AddEvent(new InputEvent(InputKind.PointerUp, position));
        StepWorld(3);
    }

    protected void Drag(Vector2 from, Vector2 to, int steps = 10)
    {
        World.Input.AddEvent(new InputEvent(InputKind.PointerDown, from));
        StepWorld();
        for (var step = 1; step <= steps; step++)
        {
            World.Input.AddEvent(new InputEvent(InputKind.PointerMove, Vector2.Lerp(from, to, step / (float)steps)));
            StepWorld();
        }

        World.Input.AddEvent(new InputEvent(InputKind.PointerUp, to));
        StepWorld();
    }

    protected Picture DrawInterface()
    {
        Device.BeginFrame();
        World.Ui.Renderer.Draw(Device);
        return Device.CaptureScreenshot();
    }

    protected static SceneObject AddBox(SceneObject parent, string name, Vector2 size, Colour? colour = null)
    {
        var box = new SceneObject(name, parent);
        box.Rect!.SizeDelta = size;
        box.Add<BoxGraphic>(shape => shape.Style = BoxStyle.Plain with { FillColour = colour ?? Colour.White });
        return box;
    }
}

public sealed class LayoutTests : UiTest
{
    [Fact]
    public void Row_and_column_layouts_divide_the_space_among_their_children()
    {
        var row = AddBox(Screen, "row", new(400, 100));
        row.Add<RowLayout>(group => (group.Padding, group.Spacing) = (new Insets(10), 10));
        var fixedOne = AddBox(row, "fixed", new(50, 20));
        var growing = AddBox(row, "growing", new(50, 20));
        growing.Add<LayoutElement>(element => element.FlexibleWidth = 1);
        var column = AddBox(row, "column", new(80, 20));
        column.Add<ColumnLayout>(group => group.Spacing = 4);
        var upper = AddBox(column, "upper", new(60, 30));
        var lower = AddBox(column, "lower", new(90, 20));
        StepWorld();
        Assert.Equal(50, fixedOne.Rect!.Width);
        Assert.Equal(80, fixedOne.Rect.Height);
        Assert.Equal(400 - 20 - 20 - 50 - 90, growing.Rect!.Width);
        Assert.Equal(lower.Rect!.WorldBounds.Max.Y + 4, upper.Rect!.WorldBounds.Min.Y, 0.01);
        upper.SetActive(false);
        StepWorld();
        Assert.Equal(column.Rect!.WorldBounds.Max.Y, lower.Rect.WorldBounds.Max.Y, 0.01);
    }

    [Fact]
    public void A_text_makes_its_panel_higher_when_it_wraps()
    {
        var panel = AddBox(Screen, "panel", new(200, 10));
        panel.Add<ColumnLayout>();
        panel.Add<AutoSize>(fit => fit.FitsHeightToContent = true);
        var text = new SceneObject("text", panel).Add<Text>(text => text.Content = "short");
        StepWorld();
        var oneLine = panel.Rect!.Height;
        text.Content = "a text that is so long that it needs three lines in this narrow panel";
        StepWorld();
        Assert.Equal(oneLine * 4, panel.Rect.Height, oneLine * 1.01);
        Assert.True(panel.Rect.Height > oneLine * 2);
    }

    [Theory]
    [InlineData("Midnight saxo\u00adphone", 110, "Midnight |saxophone")]
    [InlineData("Midnight\u00adsaxophone", 110, "Midnight-|saxophone")]
    [InlineData("Midnight\u00adsaxophone", 300, "Midnightsaxophone")]
    public void Soft_hyphen_breaks_only_words_that_are_longer_than_a_line(string text, float width, string expectedLines) =>
        Assert.Equal(expectedLines, string.Join('|', TextLayout.Create(text, TextStyle.Default, new(width, 100)).Runs.Select(static run => run.Letters)));

    [Fact]
    public void Text_shrinks_if_a_word_is_too_long_for_a_line()
    {
        var text = TextLayout.Create("A midnightsaxophone", TextStyle.Default with { MinFontSize = 8 }, new(110, 100));
        Assert.Equal(2, text.Runs.Count);
        Assert.True(text.FontSizeMultiplier < 1);
    }

    [Theory]
    [InlineData(TextAlign.Left, "Clear the land, and build what your town | needs.")]
    [InlineData(TextAlign.Centre, "Clear the land, and build | what your town needs.")]
    public void Centred_text_does_not_leave_a_single_word_on_the_last_line(TextAlign align, string expectedLines)
    {
        var style = new TextStyle { FontSize = 18, Align = align };
        var text = TextLayout.Create("Clear the land, and build what your town needs.", style, new(380, 200));
        Assert.Equal(expectedLines, string.Join("| ", text.Runs.Select(static run => run.Letters)));
    }
}

public sealed class TouchTests : UiTest
{
    [Fact]
    public void Tap_reaches_the_topmost_button_that_accepts_touches()
    {
        var clicks = new List<string>();
        foreach (var name in new[] { "below", "above" })
            AddBox(Screen, name, new(100, 50)).Add<Button>(button => button.Clicked.Add(() => clicks.Add(name)));
        Tap("below");
        World.Scenes.FindObject("above")!.Add<CanvasGroup>().CatchesTouches = false;
        StepWorld(30);
        Tap("below");
        Screen.Add<CanvasGroup>().IsInteractable = false;
        Tap("below");
        Assert.Equal(["above", "below"], clicks);
    }

    [Fact]
    public void Button_accepts_a_tap_directly_after_a_tap_that_missed_it()
    {
        var clicks = 0;
        AddBox(Screen, "small", new(40)).Add<Button>(button => button.Clicked.Add(() => clicks++));
        var edge = GetCentreOf("small") + new Vector2(20, 0);
        Tap(edge + new Vector2(3, 0));
        Tap(edge - new Vector2(3, 0));
        Assert.Equal(1, clicks);
    }

    [Fact]
    public void Button_scaled_to_zero_receives_no_taps()
    {
        var clicks = 0;
        var button = AddBox(Screen, "hidden", new(100, 50));
        button.Add<Button>(hidden => hidden.Clicked.Add(() => clicks++));
        button.LocalScale = Vector3.Zero;
        Tap(Vector2.One);
        Assert.Equal(0, clicks);
    }

    [Fact]
    public void Dragging_a_list_scrolls_it_without_pressing_its_buttons()
    {
        var clicks = 0;
        var view = AddBox(Screen, "view", new(200, 200));
        view.Add<ClipMask>();
        var content = new SceneObject("content", view);
        content.Add<ColumnLayout>();
        content.Add<AutoSize>(fit => fit.FitsHeightToContent = true);
        for (var index = 0; index < 20; index++)
            AddBox(content, $"cell {index}", new(200, 50)).Add<Button>(button => button.Clicked.Add(() => clicks++));
        var scroll = view.Add<ScrollView>(scroll => scroll.Content = content.Rect!);
        StepWorld();
        Drag(GetCentreOf("view"), GetCentreOf("view") + new Vector2(0, 90));
        var atRelease = scroll.ScrollOffset.Y;
        Assert.True(atRelease > 60);
        StepWorld(10);
        World.Input.AddEvent(new InputEvent(InputKind.PointerDown, GetCentreOf("view")));
        StepWorld();
        var atTouch = scroll.ScrollOffset.Y;
        StepWorld(60);
        Assert.True(atTouch > atRelease);
        Assert.Equal(atTouch, scroll.ScrollOffset.Y);
        World.Input.AddEvent(new InputEvent(InputKind.PointerUp, GetCentreOf("view")));
        StepWorld();
        Assert.Equal(0, clicks);
        scroll.ScrollPosition = new(0, 1);
        Drag(GetCentreOf("view"), GetCentreOf("view") - new Vector2(0, 90));
        Assert.True(scroll.ScrollOffset.Y < 0);
        StepWorld(90);
        Assert.Equal(0, scroll.ScrollOffset.Y);
        Tap("cell 1");
        Assert.Equal(1, clicks);

        // a double tap on a cover that its first tap removes must not press the button below it, but the list can be scrolled there at once
        StepWorld(60);
        var centre = GetCentreOf("view");
        var cover = AddBox(Screen, "cover", new(20));
        cover.Add<Button>(button => button.Clicked.Add(cover.Destroy));
        Tap(centre);
        Tap(centre);
        Drag(centre, centre + new Vector2(0, 90));
        Assert.True(cover.IsDestroyed);
        Assert.Equal(1, clicks);
        Assert.True(scroll.ScrollOffset.Y > 60);
        StepWorld(60);
        var atRest = scroll.ScrollOffset.Y;
        World.Input.AddEvent(new InputEvent(InputKind.PointerMove, centre));
        World.Input.AddEvent(new InputEvent(InputKind.Scroll, centre, ScrollNotches: new(0, -1)));
        StepWorld(30);
        Assert.True(scroll.ScrollOffset.Y > atRest);
    }
}

public sealed class WheelTests : UiTest
{
    [Fact]
    public void Scrollbar_scrolls_its_view_and_disappears_if_all_content_fits()
    {
        var view = AddBox(Screen, "view", new(200, 100));
        var content = new SceneObject("content", view);
        content.Rect!.SizeDelta = new(200, 500);
        var track = AddBox(view, "track", new(10, 100));
        var bar = track.Add<Scrollbar>(scrollbar => scrollbar.Handle = AddBox(track, "handle", new(10)).Rect!);
        var scroll = view.Add<ScrollView>(scrollView => (scrollView.Content, scrollView.Scrollbar) = (content.Rect, bar));
        StepWorld(2);
        Assert.Equal(0, bar.ScrolledFraction);
        Assert.Equal(0.2f, bar.VisibleFraction);
        Drag(GetCentreOf("handle"), GetCentreOf("handle") - new Vector2(0, 100));
        Assert.Equal(1, bar.ScrolledFraction);
        Assert.Equal(400f, scroll.ScrollOffset.Y);
        content.Rect.SizeDelta = new(200, 80);
        StepWorld(60);
        Assert.False(track.IsActiveSelf);
        Assert.Equal(0f, scroll.ScrollOffset.Y);
    }

    static ScrollView AddScrollView(SceneObject parent, string name, float height)
    {
        var view = AddBox(parent, name, new(200, height));
        var content = new SceneObject("content", view);
        content.Rect!.SizeDelta = new(200, height + 150);
        return view.Add<ScrollView>(scroll => scroll.Content = content.Rect);
    }

    [Fact]
    public void Mouse_wheel_scrolls_the_inner_list_first_then_the_page()
    {
        var page = AddScrollView(Screen, "page", 400);
        var list = AddScrollView(page.Content.Object, "list", 200);
        StepWorld();
        Turn(-3);
        Assert.Equal(0, page.ScrollOffset.Y);
        Assert.Equal(150f, list.ScrollOffset.Y);
        Turn(-1);
        Assert.Equal(150, list.ScrollOffset.Y);
        Assert.InRange(page.ScrollOffset.Y, 60, 150);
        Turn(1);
        Assert.InRange(list.ScrollOffset.Y, 0, 90);

        void Turn(float notches)
        {
            World.Input.AddEvent(new InputEvent(InputKind.PointerMove, GetCentreOf("list")));
            World.Input.AddEvent(new InputEvent(InputKind.Scroll, GetCentreOf("list"), ScrollNotches: new(0, notches)));
            StepWorld(120);
        }
    }
}

public sealed class PaintingTests : UiTest
{
    static readonly Colour red = new(1, 0, 0), green = new(0, 1, 0), blue = new(0, 0, 1);

    [Fact]
    public void Cached_layer_is_drawn_between_the_elements_below_and_above_it()
    {
        AddBox(Screen, "below", new(100), red);
        var layer = AddBox(Screen, "layer", new(60), green);
        layer.Add<CachedUiLayer>();
        AddBox(Screen, "above", new(20), blue);
        var picture = DrawInterface();
        Assert.Equal((255, 0, 0, 255), picture[640 + 40, 360]);
        Assert.Equal((0, 255, 0, 255), picture[640 + 20, 360]);
        Assert.Equal((0, 0, 255, 255), picture[640, 360]);
        layer.Rect!.AnchoredPosition = new(100, 0);
        picture = DrawInterface();
        Assert.Equal((0, 255, 0, 255), picture[740, 360]);
        Assert.Equal((255, 0, 0, 255), picture[640 + 20, 360]);
    }

    [Theory]
    [InlineData(2e5f)]
    [InlineData(float.NaN)]
    public void Element_with_extreme_coordinates_does_not_affect_other_elements(float coordinate)
    {
        AddBox(Screen, "here", new(100), red);
        AddBox(Screen, "astray", new(100), green).Rect!.AnchoredPosition = new(coordinate, coordinate);
        Assert.Equal((255, 0, 0, 255), DrawInterface()[640, 360]);
    }

    [Fact]
    public void Popup_fades_as_a_whole_including_its_raised_canvas()
    {
        var popup = AddBox(Screen, "popup", new(200), red);
        popup.Add<CanvasGroup>().Alpha = 0.5f;
        AddBox(popup, "button", new(100), green).Add<CachedUiLayer>();
        var raised = Canvas.Create("raised", 10, popup).Object;
        AddBox(raised, "hand", new(40), blue);
        var picture = DrawInterface();
        Assert.Equal((127, 0, 0, 255), Round(picture[640 + 70, 360]));
        Assert.Equal((0, 127, 0, 255), Round(picture[640 + 40, 360]));
        Assert.Equal((0, 63, 127, 255), Round(picture[640, 360]));

        static (int, int, int, int) Round((byte R, byte G, byte B, byte A) pixel) => (Near(pixel.R), Near(pixel.G), Near(pixel.B), pixel.A);

        static int Near(byte value) => value is 128 ? 127 : value is 64 ? 63 : value;
    }

    [Fact]
    public void Growing_panel_is_painted_only_once_while_its_window_fades_in()
    {
        var window = AddBox(Screen, "window", new(400));
        var panel = AddBox(window, "panel", new(200), red);
        panel.Add<CachedUiLayer>().StaysCachedWhileParentFades = true;
        var fade = window.Add<CanvasGroup>();
        var counted = panel.Add<PaintCountingGraphic>();
        for (var fraction = 0.1f; fraction < 0.95f; fraction += 0.1f)
        {
            fade.Alpha = fraction;
            panel.LocalScale = new(0.8f + fraction / 5);
            DrawInterface();
        }

        Assert.Equal(1, counted.PaintCount);
    }

    [Fact]
    public void Clip_mask_cuts_off_an_element_that_moves_beyond_its_edge()
    {
        var view = AddBox(Screen, "view", new(100), red);
        view.Add<ClipMask>();
        var inner = AddBox(view, "inner", new(50), green);
        DrawInterface();
        inner.Rect!.AnchoredPosition = new(60, 0);
        var picture = DrawInterface();
        Assert.Equal((255, 0, 0, 255), picture[640, 360]);
        Assert.Equal((0, 255, 0, 255), picture[640 + 48, 360]);
        Assert.Equal((0, 0, 0, 255), picture[640 + 60, 360]);
    }

    static PaintCountingGraphic AddPaintCounter(SceneObject parent, Vector2 size)
    {
        parent.Rect!.SizeDelta = size;
        return parent.Add<PaintCountingGraphic>(static graphic => graphic.Tint = red);
    }

    [Fact]
    public void Closed_page_stays_cached_until_several_other_pages_were_shown()
    {
        PaintCountingGraphic[][] pages = [.. Enumerable.Range(0, 4).Select(page =>
        {
            var root = new SceneObject($"page {page}", Screen);
            root.SetActive(false);
            return Enumerable.Range(0, 6).Select(part =>
            {
                var layer = new SceneObject($"part {part}", root);
                layer.Add<CachedUiLayer>();
                return AddPaintCounter(layer, new(1280, 720));
            }).ToArray();
        })];
        Look(0);
        Look(0);
        Assert.All(pages[0], static part => Assert.Equal(1, part.PaintCount));
        Look(1);
        Look(2);
        Look(3);
        Look(0);
        Assert.All(pages[0], static part => Assert.Equal(2, part.PaintCount));

        void Look(int page)
        {
            foreach (var isOpen in (bool[])[true, false])
            {
                pages[page][0].Object.Parent!.SetActive(isOpen);
                StepWorld();
                DrawInterface();
            }
        }
    }

    [Fact]
    public void Long_list_paints_only_cards_near_the_visible_area()
    {
        var view = AddBox(Screen, "view", new(400, 200));
        view.Add<ClipMask>();
        var content = new SceneObject("content", view);
        PaintCountingGraphic[] cards = [.. Enumerable.Range(0, 40).Select(index =>
        {
            var card = new SceneObject($"card {index}", content);
            card.Add<CachedUiLayer>();
            card.Rect!.AnchoredPosition = new(index * 200, 0);
            return AddPaintCounter(card, new(180));
        })];
        DrawInterface();
        Assert.InRange(Painted(), 2, 4);
        for (var pictures = 0; pictures < 10; pictures++)
            DrawInterface();
        Assert.InRange(Painted(), 8, 9);
        content.Rect!.AnchoredPosition = new(-30 * 200, 0);
        Assert.Equal((0, 0, 255, 255), DrawInterface()[640, 360]);
        Assert.Equal(0, cards[15].PaintCount);

        int Painted() => cards.Count(static card => card.PaintCount > 0);
    }

    [Fact]
    public void Pictures_removed_from_the_cache_look_the_same_when_shown_again()
    {
        const int count = 20, side = 1024;
        var folder = Directory.CreateTempSubdirectory().FullName;
        try
        {
            var pictures = new Picture[count];
            for (var number = 0; number < count; number++)
            {
                var file = Path.Combine(folder, $"{number}.png");
                new Picture(side, side,
                    [.. Enumerable.Repeat<byte[]>([(byte)(number * 12), 40, 200, 255], side * side).SelectMany(static pixel => pixel)]).Save(file);
                pictures[number] = PictureFiles.Load(file)!;
            }

            var image = new SceneObject("picture", Screen).Add<Image>();
            image.Rect.SizeDelta = new(200);
            for (var times = 0; times < 2; times++)
                for (var number = 0; number < count; number++)
                {
                    image.Picture = pictures[number];
                    StepWorld();
                    Assert.Equal(((byte)(number * 12), (byte)40, (byte)200, (byte)255), DrawInterface()[Device.Width / 2, Device.Height / 2]);
                }
        }
        finally
        {
            Directory.Delete(folder, recursive: true);
        }
    }

    [Fact]
    public void Translucent_cached_layer_updates_when_its_colour_or_size_changes()
    {
        var below = AddBox(Screen, "below", new(1280, 720), red);
        var veil = AddBox(Screen, "veil", new(600), green with { A = 0.5f });
        veil.Add<CachedUiLayer>();
        var shape = veil.Get<BoxGraphic>()!;
        Assert.Equal((127, 128, 0, 255), DrawInterface()[640, 360]);
        shape.Tint = Colour.Black;
        Assert.Equal((127, 0, 0, 255), DrawInterface()[640, 360]);
        veil.Rect!.SizeDelta = new(300);
        Assert.Equal((127, 0, 0, 255), DrawInterface()[640 + 149, 360]);
        Assert.Equal((255, 0, 0, 255), DrawInterface()[640 + 151, 360]);
        shape.Style = shape.Style with { CornerRadius = 150 };
        Assert.Equal((127, 0, 0, 255), DrawInterface()[640, 360]);
        Assert.Equal((255, 0, 0, 255), DrawInterface()[640 + 140, 360 + 140]);
    }

    [Fact]
    public void Unchanged_frame_repaints_nothing_and_allocates_no_memory()
    {
        for (var index = 0; index < 60; index++)
        {
            var card = AddBox(Screen, $"card {index}", new(80, 80));
            card.Rect!.AnchoredPosition = new(index % 10 * 90 - 400, index / 10 * 90 - 200);
            card.Add<CachedUiLayer>();
            new SceneObject("name", card).Add<Text>(text => text.Content = $"Card {index}");
        }

        var device = new QuadCounter();
        Frames(5);
        Assert.Equal(0, MeasureAllocatedBytes(() => Frames(100)));
        Assert.Equal(60 * 305, device.QuadCount);

        void Frames(int count)
        {
            for (; count > 0; count--)
                Frame();
        }

        void Frame()
        {
            World.Step();
            World.Ui.Renderer.Draw(device);
            World.EndFrame();
        }
    }

    /// <summary>Checks the text that players see. An icon tag with an unknown name has index -1 and is left out, other unknown tags stay in the text.</summary>
    [Theory]
    [InlineData("<sprite=-1>5", "5")]
    [InlineData("a <b>bold</b> <x>", "a bold <x>")]
    public void Formatting_and_icon_tags_do_not_appear_in_the_displayed_text(string text, string expectedText) =>
        Assert.Equal(expectedText, string.Concat(TextLayout.Create(text, TextStyle.Default, new(300, 100)).Runs.Select(static run => run.Letters)));

    sealed class PaintCountingGraphic : Graphic
    {
        public int PaintCount;

        public override void Paint(IPainter painter, Box2 area)
        {
            PaintCount++;
            painter.PaintBox(area, BoxStyle.Plain, Tint);
            painter.PaintBox(area.Grow(-10), BoxStyle.Plain, blue);
        }
    }

    sealed class QuadCounter : IQuadRenderer
    {
        readonly HeadlessDevice device = new();
        public int QuadCount;

        public ITexture CreateTexture(int width, int height) => device.CreateTexture(width, height);

        public void Draw(in TexturedQuad quad) => QuadCount++;

        public void SetClip(Box2? area) { }
    }
}
