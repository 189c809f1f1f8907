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
    public void Rows_columns_and_grids_share_out_their_room()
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
        Assert.Equal((50, 80), (fixedOne.Rect!.Width, fixedOne.Rect.Height));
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
    public void A_long_word_breaks_at_its_joint_when_no_line_holds_it(string text, float width, string expectedLines) =>
        Assert.Equal(expectedLines, string.Join('|', TextLayout.Create(text, TextStyle.Default, new(width, 100)).Runs.Select(static run => run.Letters)));

    [Fact]
    public void A_word_that_no_line_holds_shrinks_and_is_not_torn()
    {
        var text = TextLayout.Create("A midnightsaxophone", TextStyle.Default with { MinFontSize = 8 }, new(110, 100));
        Assert.Equal((2, true), (text.Runs.Count, text.FontSizeMultiplier < 1));
    }

    [Theory]
    [InlineData(TextAlign.Left, "Clear the land, and build what your town | needs.")]
    [InlineData(TextAlign.Centre, "Clear the land, and build | what your town needs.")]
    public void No_word_stands_alone_below_a_centred_text(TextAlign align, string expectedLines)
    {
        var style = new TextStyle { FontSize = 18, Align = align };
        var text = TextLayout.Create("Clear the land, and build what your town needs.", style, new(380, 200));
        Assert.Equal(expectedLines, string.Join("| ", text.Runs.Select(static run => run.Letters)));
    }
}

public sealed class TouchTests : UiTest
{
    [Fact]
    public void A_tap_reaches_the_topmost_button_that_is_not_covered_or_off()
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
    public void Whoever_has_just_missed_a_button_can_press_it_at_once()
    {
        var clicks = 0;
        AddBox(Screen, "small", new(40)).Add<Button>(button => button.Clicked.Add(() => clicks++));
        var edge = GetCentreOf("small") + new Vector2(20, 0);
        Tap(edge + new Vector2(3, 0));
        Tap(edge - new Vector2(3, 0));
        Assert.Equal(1, clicks);
    }

    [Fact]
    public void A_button_that_is_scaled_to_nothing_takes_no_tap_in_the_corner_of_the_screen()
    {
        var clicks = 0;
        var button = AddBox(Screen, "hidden", new(100, 50));
        button.Add<Button>(hidden => hidden.Clicked.Add(() => clicks++));
        button.LocalScale = Vector3.Zero;
        Tap(Vector2.One);
        Assert.Equal(0, clicks);
    }

    [Fact]
    public void A_list_scrolls_by_finger_glides_and_comes_back_and_its_buttons_stay_quiet()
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
        Assert.Equal((true, 1, true), (cover.IsDestroyed, clicks, scroll.ScrollOffset.Y > 60));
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
    public void A_scrollbar_moves_a_view_and_is_only_there_while_something_is_hidden()
    {
        var view = AddBox(Screen, "view", new(200, 100));
        var content = new SceneObject("content", view);
        content.Rect!.SizeDelta = new(200, 500);
        var track = AddBox(view, "track", new(10, 100));
        var bar = track.Add<Scrollbar>(scrollbar => scrollbar.Handle = AddBox(track, "handle", new(10)).Rect!);
        var scroll = view.Add<ScrollView>(scrollView => (scrollView.Content, scrollView.Scrollbar) = (content.Rect, bar));
        StepWorld(2);
        Assert.Equal((0, 0.2f), (bar.ScrolledFraction, bar.VisibleFraction));
        Drag(GetCentreOf("handle"), GetCentreOf("handle") - new Vector2(0, 100));
        Assert.Equal((1, 400f), (bar.ScrolledFraction, scroll.ScrollOffset.Y));
        content.Rect.SizeDelta = new(200, 80);
        StepWorld(60);
        Assert.Equal((false, 0f), (track.IsActiveSelf, scroll.ScrollOffset.Y));
    }

    static ScrollView AddScrollView(SceneObject parent, string name, float height)
    {
        var view = AddBox(parent, name, new(200, height));
        var content = new SceneObject("content", view);
        content.Rect!.SizeDelta = new(200, height + 150);
        return view.Add<ScrollView>(scroll => scroll.Content = content.Rect);
    }

    [Fact]
    public void The_wheel_turns_the_list_under_the_mouse_and_at_its_end_the_page_around_it()
    {
        var page = AddScrollView(Screen, "page", 400);
        var list = AddScrollView(page.Content.Object, "list", 200);
        StepWorld();
        Turn(-3);
        Assert.Equal((0, 150f), (page.ScrollOffset.Y, list.ScrollOffset.Y));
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
    public void A_layer_in_the_middle_keeps_its_place_between_what_is_below_and_above()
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
    public void What_has_gone_astray_takes_nothing_along(float coordinate)
    {
        AddBox(Screen, "here", new(100), red);
        AddBox(Screen, "astray", new(100), green).Rect!.AnchoredPosition = new(coordinate, coordinate);
        Assert.Equal((255, 0, 0, 255), DrawInterface()[640, 360]);
    }

    [Fact]
    public void What_fades_is_one_picture_and_takes_along_what_is_raised_above_it()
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
    public void What_grows_while_its_window_fades_in_is_painted_once()
    {
        var window = AddBox(Screen, "window", new(400));
        var panel = AddBox(window, "panel", new(200), red);
        panel.Add<CachedUiLayer>().StaysCachedWhileParentFades = true;
        var (fade, counted) = (window.Add<CanvasGroup>(), panel.Add<PaintCountingGraphic>());
        for (var fraction = 0.1f; fraction < 0.95f; fraction += 0.1f)
        {
            (fade.Alpha, panel.LocalScale) = (fraction, new(0.8f + fraction / 5));
            DrawInterface();
        }
        Assert.Equal(1, counted.PaintCount);
    }

    [Fact]
    public void What_changes_in_a_layer_is_painted_anew_and_a_mask_cuts_off_what_leaves_it()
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
    public void A_large_page_stays_painted_until_others_were_shut_after_it()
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
    public void Of_a_long_list_only_what_is_near_is_painted_and_the_rest_when_it_comes()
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
    public void Pictures_that_had_to_make_room_come_back_as_they_were()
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
    public void A_veil_over_the_screen_changes_like_anything_else()
    {
        var (below, veil) = (AddBox(Screen, "below", new(1280, 720), red), AddBox(Screen, "veil", new(600), green with { A = 0.5f }));
        veil.Add<CachedUiLayer>();
        var shape = veil.Get<BoxGraphic>()!;
        Assert.Equal((127, 128, 0, 255), DrawInterface()[640, 360]);
        shape.Tint = Colour.Black;
        Assert.Equal((127, 0, 0, 255), DrawInterface()[640, 360]);
        veil.Rect!.SizeDelta = new(300);
        Assert.Equal(((127, 0, 0, 255), (255, 0, 0, 255)), (DrawInterface()[640 + 149, 360], DrawInterface()[640 + 151, 360]));
        shape.Style = shape.Style with { CornerRadius = 150 };
        Assert.Equal(((127, 0, 0, 255), (255, 0, 0, 255)), (DrawInterface()[640, 360], DrawInterface()[640 + 140, 360 + 140]));
    }

    [Fact]
    public void A_quiet_frame_paints_and_allocates_nothing()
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
    public void Tags_are_not_read_by_players(string text, string expectedText) =>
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
