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
        // a row with a box of fixed width, a box that takes the remaining width, and a column
        const int rowWidth = 400, rowHeight = 100, padding = 10, rowGap = 10, fixedWidth = 50;
        var row = AddBox(Screen, "row", new(rowWidth, rowHeight));
        row.Add<RowLayout>(static layout =>
        {
            layout.Padding = new Insets(padding);
            layout.Spacing = rowGap;
        });
        var fixedBox = AddBox(row, "fixed", new(fixedWidth, 20));
        var growingBox = AddBox(row, "growing", new(50, 20));
        growingBox.Add<LayoutElement>(static element => element.FlexibleWidth = 1);

        // the column becomes as wide as the wider one of its two boxes
        const int columnGap = 4, columnWidth = 90;
        var column = AddBox(row, "column", new(80, 20));
        column.Add<ColumnLayout>(static layout => layout.Spacing = columnGap);
        var upperBox = AddBox(column, "upper", new(60, 30));
        var lowerBox = AddBox(column, "lower", new(columnWidth, 20));
        StepWorld();

        Assert.Equal(fixedWidth, fixedBox.Rect!.Width);
        Assert.Equal(rowHeight - 2 * padding, fixedBox.Rect.Height);
        Assert.Equal(rowWidth - 2 * padding - 2 * rowGap - fixedWidth - columnWidth, growingBox.Rect!.Width);
        Assert.Equal(lowerBox.Rect!.WorldBounds.Max.Y + columnGap, upperBox.Rect!.WorldBounds.Min.Y, 0.01);

        // a hidden box takes no space
        upperBox.SetActive(false);
        StepWorld();
        Assert.Equal(column.Rect!.WorldBounds.Max.Y, lowerBox.Rect.WorldBounds.Max.Y, 0.01);
    }

    [Fact]
    public void A_text_makes_its_panel_higher_when_it_wraps()
    {
        var panel = AddBox(Screen, "panel", new(200, 10));
        panel.Add<ColumnLayout>();
        panel.Add<AutoSize>(static size => size.FitsHeightToContent = true);
        var text = new SceneObject("text", panel).Add<Text>(static text => text.Content = "short");
        StepWorld();
        var lineHeight = panel.Rect!.Height;

        // the panel must now be as high as three to five lines
        const float tolerance = 0.01f;
        text.Content = "a text that is so long that it needs several lines in this narrow panel";
        StepWorld();
        Assert.InRange(panel.Rect.Height / lineHeight, 3 - tolerance, 5 + tolerance);
    }

    /// <summary>The character 00AD is a soft hyphen. In the expected text, "|" separates the lines.</summary>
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

    /// <summary>In the expected text, "|" separates the lines.</summary>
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
        // two buttons of the same size, one over the other
        var clickedButtons = new List<string>();
        foreach (var name in new[] { "below", "above" })
            AddBox(Screen, name, new(100, 50)).Add<Button>(button => button.Clicked.Add(() => clickedButtons.Add(name)));
        Tap("below");
        Assert.Equal(["above"], clickedButtons);

        // now, touches pass through the upper button
        World.Scenes.FindObject("above")!.Add<CanvasGroup>().CatchesTouches = false;

        // waits, so that the next tap isn't ignored as the second one of a double tap
        StepWorld(30);
        Tap("below");
        Assert.Equal(["above", "below"], clickedButtons);

        // no button on the screen can be pressed any more
        Screen.Add<CanvasGroup>().IsInteractable = false;
        Tap("below");
        Assert.Equal(["above", "below"], clickedButtons);
    }

    [Fact]
    public void Button_accepts_a_tap_directly_after_a_tap_that_missed_it()
    {
        var clickCount = 0;
        AddBox(Screen, "small", new(40)).Add<Button>(button => button.Clicked.Add(() => clickCount++));

        // the second of two quick taps is ignored if the first one has pressed something else, but here the first one has pressed nothing
        var rightEdge = GetCentreOf("small") + new Vector2(20, 0);
        var besideButton = rightEdge + new Vector2(3, 0);
        var onButton = rightEdge - new Vector2(3, 0);
        Tap(besideButton);
        Tap(onButton);
        Assert.Equal(1, clickCount);
    }

    [Fact]
    public void Button_scaled_to_zero_receives_no_taps()
    {
        var clickCount = 0;
        var button = AddBox(Screen, "hidden", new(100, 50));
        button.Add<Button>(hidden => hidden.Clicked.Add(() => clickCount++));
        button.LocalScale = Vector3.Zero;

        // buttons without a size once received the taps in the corner of the screen
        var cornerOfScreen = Vector2.One;
        Tap(cornerOfScreen);
        Assert.Equal(0, clickCount);
    }

    /// <summary>How often a button of <see cref="AddButtonList"/> was pressed.</summary>
    int listClickCount;

    /// <summary>Adds a list of 20 buttons to the middle of the screen. Four of them are visible at the same time.</summary>
    ScrollView AddButtonList()
    {
        var view = AddBox(Screen, "list", new(200, 200));
        view.Add<ClipMask>();
        var content = new SceneObject("content", view);
        content.Add<ColumnLayout>();
        content.Add<AutoSize>(static size => size.FitsHeightToContent = true);
        for (var index = 0; index < 20; index++)
            AddBox(content, $"cell {index}", new(200, 50)).Add<Button>(button => button.Clicked.Add(() => listClickCount++));

        var list = view.Add<ScrollView>(scroll => scroll.Content = content.Rect!);
        StepWorld();
        return list;
    }

    [Fact]
    public void Dragging_a_list_scrolls_it_without_pressing_its_buttons()
    {
        var list = AddButtonList();
        var centre = GetCentreOf("list");

        // the list glides on after the finger has released it
        Drag(centre, centre + new Vector2(0, 90));
        var offsetAtRelease = list.ScrollOffset.Y;
        Assert.True(offsetAtRelease > 60);
        StepWorld(10);

        // as soon as the list is touched again, it stops
        World.Input.AddEvent(new InputEvent(InputKind.PointerDown, centre));
        StepWorld();
        var offsetAtTouch = list.ScrollOffset.Y;
        Assert.True(offsetAtTouch > offsetAtRelease);
        StepWorld(60);
        Assert.Equal(offsetAtTouch, list.ScrollOffset.Y);

        // neither the drag nor this touch has pressed a button
        World.Input.AddEvent(new InputEvent(InputKind.PointerUp, centre));
        StepWorld();
        Assert.Equal(0, listClickCount);
    }

    [Fact]
    public void Tap_without_a_drag_presses_a_button_of_the_list()
    {
        AddButtonList();
        Tap("cell 1");
        Assert.Equal(1, listClickCount);
    }

    [Fact]
    public void List_that_is_pulled_beyond_its_start_springs_back()
    {
        var list = AddButtonList();
        var centre = GetCentreOf("list");
        Drag(centre, centre - new Vector2(0, 90));
        Assert.True(list.ScrollOffset.Y < 0);
        StepWorld(90);
        Assert.Equal(0, list.ScrollOffset.Y);
    }

    [Fact]
    public void Double_tap_does_not_press_the_button_behind_one_that_disappears()
    {
        // a button over the list, which disappears when it is pressed
        var list = AddButtonList();
        var centre = GetCentreOf("list");
        var cover = AddBox(Screen, "cover", new(20));
        cover.Add<Button>(button => button.Clicked.Add(cover.Destroy));
        Tap(centre);
        Tap(centre);
        Assert.True(cover.IsDestroyed);

        // a drag directly after the double tap must scroll the list
        Drag(centre, centre + new Vector2(0, 90));
        Assert.Equal(0, listClickCount);
        Assert.True(list.ScrollOffset.Y > 60);
    }

    [Fact]
    public void Mouse_wheel_scrolls_a_list_of_buttons()
    {
        var list = AddButtonList();
        var centre = GetCentreOf("list");
        World.Input.AddEvent(new InputEvent(InputKind.PointerMove, centre));
        World.Input.AddEvent(new InputEvent(InputKind.Scroll, centre, ScrollNotches: new(0, -1)));
        StepWorld(30);
        Assert.True(list.ScrollOffset.Y > 0);
    }
}

public sealed class WheelTests : UiTest
{
    [Fact]
    public void Scrollbar_scrolls_its_view_and_disappears_if_all_content_fits()
    {
        const int viewHeight = 100, contentHeight = 500;
        var view = AddBox(Screen, "view", new(200, viewHeight));
        var content = new SceneObject("content", view);
        content.Rect!.SizeDelta = new(200, contentHeight);
        var track = AddBox(view, "track", new(10, viewHeight));
        var bar = track.Add<Scrollbar>(scrollbar => scrollbar.Handle = AddBox(track, "handle", new(10)).Rect!);
        var scroll = view.Add<ScrollView>(scrollView =>
        {
            scrollView.Content = content.Rect;
            scrollView.Scrollbar = bar;
        });
        StepWorld(2);
        Assert.Equal(0, bar.ScrolledFraction);
        Assert.Equal(viewHeight / (float)contentHeight, bar.VisibleFraction);

        // drags the handle to the lower end of its track
        Drag(GetCentreOf("handle"), GetCentreOf("handle") - new Vector2(0, viewHeight));
        Assert.Equal(1, bar.ScrolledFraction);
        Assert.Equal(contentHeight - viewHeight, scroll.ScrollOffset.Y);

        // if all content fits into the view, the scrollbar disappears, and the content moves back to its start within a second
        content.Rect.SizeDelta = new(200, viewHeight - 20);
        StepWorld(60);
        Assert.False(track.IsActiveSelf);
        Assert.Equal(0f, scroll.ScrollOffset.Y);
    }

    /// <summary>How far the views of <see cref="AddScrollView"/> can scroll.</summary>
    const int MaxScrollOffset = 150;

    /// <summary>Adds a view whose content is higher than the view.</summary>
    static ScrollView AddScrollView(SceneObject parent, string name, float height)
    {
        var view = AddBox(parent, name, new(200, height));
        var content = new SceneObject("content", view);
        content.Rect!.SizeDelta = new(200, height + MaxScrollOffset);
        return view.Add<ScrollView>(scroll => scroll.Content = content.Rect);
    }

    [Fact]
    public void Mouse_wheel_scrolls_the_inner_list_first_then_the_page()
    {
        var page = AddScrollView(Screen, "page", 400);
        var list = AddScrollView(page.Content.Object, "list", 200);
        StepWorld();

        // three notches scroll the list to its end
        TurnWheel(notches: -3);
        Assert.Equal(0, page.ScrollOffset.Y);
        Assert.Equal(MaxScrollOffset, list.ScrollOffset.Y);

        // at the end of the list, the wheel scrolls the page
        const int minUnitsPerNotch = 60;
        TurnWheel(notches: -1);
        Assert.Equal(MaxScrollOffset, list.ScrollOffset.Y);
        Assert.InRange(page.ScrollOffset.Y, minUnitsPerNotch, MaxScrollOffset);

        // in the other direction, the list can scroll again
        TurnWheel(notches: 1);
        Assert.InRange(list.ScrollOffset.Y, 0, MaxScrollOffset - minUnitsPerNotch);

        void TurnWheel(float notches)
        {
            var mousePosition = GetCentreOf("list");
            World.Input.AddEvent(new InputEvent(InputKind.PointerMove, mousePosition));
            World.Input.AddEvent(new InputEvent(InputKind.Scroll, mousePosition, ScrollNotches: new(0, notches)));
            StepWorld(120);
        }
    }
}

public sealed class PaintingTests : UiTest
{
    static readonly Colour red = new(1, 0, 0), green = new(0, 1, 0), blue = new(0, 0, 1);

    static readonly (byte R, byte G, byte B, byte A)
        redPixel = (255, 0, 0, 255), greenPixel = (0, 255, 0, 255), bluePixel = (0, 0, 255, 255), blackPixel = (0, 0, 0, 255);

    /// <summary>Draws the interface, and returns a pixel at a distance from the middle of the screen.</summary>
    (byte R, byte G, byte B, byte A) DrawPixel(int right = 0, int down = 0) => GetPixel(DrawInterface(), right, down);

    /// <summary>Returns a pixel at a distance from the middle of a picture.</summary>
    static (byte R, byte G, byte B, byte A) GetPixel(Picture picture, int right = 0, int down = 0) =>
        picture[picture.Width / 2 + right, picture.Height / 2 + down];

    [Fact]
    public void Cached_layer_is_drawn_between_the_elements_below_and_above_it()
    {
        // three squares with the same centre, which reach 50, 30 and 10 units to each side
        AddBox(Screen, "below", new(100), red);
        var layer = AddBox(Screen, "layer", new(60), green);
        layer.Add<CachedUiLayer>();
        AddBox(Screen, "above", new(20), blue);
        var picture = DrawInterface();
        Assert.Equal(redPixel, GetPixel(picture, right: 40));
        Assert.Equal(greenPixel, GetPixel(picture, right: 20));
        Assert.Equal(bluePixel, GetPixel(picture));

        // moves the layer to the right, beyond the edge of the lowest square
        layer.Rect!.AnchoredPosition = new(100, 0);
        picture = DrawInterface();
        Assert.Equal(greenPixel, GetPixel(picture, right: 100));
        Assert.Equal(redPixel, GetPixel(picture, right: 20));
    }

    [Theory]
    [InlineData(2e5f)]
    [InlineData(float.NaN)]
    public void Element_with_extreme_coordinates_does_not_affect_other_elements(float coordinate)
    {
        AddBox(Screen, "here", new(100), red);
        AddBox(Screen, "far away", new(100), green).Rect!.AnchoredPosition = new(coordinate, coordinate);
        Assert.Equal(redPixel, DrawPixel());
    }

    [Fact]
    public void Popup_fades_as_a_whole_including_its_raised_canvas()
    {
        // a half transparent popup with a button; a hand is on a canvas of its own, which is raised above both
        var popup = AddBox(Screen, "popup", new(200), red);
        popup.Add<CanvasGroup>().Alpha = 0.5f;
        AddBox(popup, "button", new(100), green).Add<CachedUiLayer>();
        var raisedCanvas = Canvas.Create("raised", 10, popup).Object;
        AddBox(raisedCanvas, "hand", new(40), blue);

        // over the black background, the popup and its button have half of their brightness, and the popup doesn't shine through its button
        const float half = 255 / 2f, quarter = 255 / 4f;
        var picture = DrawInterface();
        AssertColour(red: half, green: 0, blue: 0, GetPixel(picture, right: 70));
        AssertColour(red: 0, green: half, blue: 0, GetPixel(picture, right: 40));

        // the hand is half transparent too, so the button behind it loses another half of its brightness
        AssertColour(red: 0, green: quarter, blue: half, GetPixel(picture));

        static void AssertColour(float red, float green, float blue, (byte R, byte G, byte B, byte A) pixel)
        {
            // a fraction can be rounded up or down
            const float tolerance = 0.8f;
            Assert.Equal(red, pixel.R, tolerance);
            Assert.Equal(green, pixel.G, tolerance);
            Assert.Equal(blue, pixel.B, tolerance);
            Assert.Equal(255, pixel.A);
        }
    }

    [Fact]
    public void Growing_panel_is_painted_only_once_while_its_window_fades_in()
    {
        var window = AddBox(Screen, "window", new(400));
        var panel = AddBox(window, "panel", new(200), red);
        panel.Add<CachedUiLayer>().StaysCachedWhileParentFades = true;
        var windowGroup = window.Add<CanvasGroup>();
        var paintCounter = panel.Add<PaintCountingGraphic>();

        // in each frame, the window becomes less transparent, and the panel grows a little
        for (var alpha = 0.1f; alpha < 0.95f; alpha += 0.1f)
        {
            windowGroup.Alpha = alpha;
            panel.LocalScale = new(0.8f + alpha / 5);
            DrawInterface();
        }

        Assert.Equal(1, paintCounter.PaintCount);
    }

    [Fact]
    public void Opaque_panel_hides_what_lies_behind_it_while_its_window_fades()
    {
        AddBox(Screen, "city", new(400), green);
        var window = AddBox(Screen, "window", new(400), blue);
        var windowGroup = window.Add<CanvasGroup>();
        AddBox(window, "panel", new(200), red).Add<CachedUiLayer>().StaysOpaqueWhileParentFades = true;

        // the city is visible through the rest of the window, but not through the panel
        windowGroup.Alpha = 0.1f;
        var picture = DrawInterface();
        Assert.Equal(redPixel, GetPixel(picture));
        Assert.NotEqual(0, GetPixel(picture, right: 150).G);

        // the panel disappears together with the window
        windowGroup.Alpha = 0;
        Assert.Equal(greenPixel, DrawPixel());
    }

    [Fact]
    public void Closing_panel_shows_its_last_picture_although_its_content_is_destroyed()
    {
        var panel = AddBox(Screen, "panel", new(200), red);
        var layer = panel.Add<CachedUiLayer>();
        var content = AddBox(panel, "content", new(40), green);
        content.Add<CanvasGroup>();
        DrawInterface();

        layer.KeepsLastPicture = true;
        content.Destroy();
        panel.Rect!.AnchoredPosition = new(300, 0);
        var picture = DrawInterface();
        Assert.Equal(blackPixel, GetPixel(picture));
        Assert.Equal(greenPixel, GetPixel(picture, right: 300));

        // the next frame takes the picture from the one before
        panel.Rect.AnchoredPosition = new(0, 0);
        Assert.Equal(greenPixel, DrawPixel());

        layer.KeepsLastPicture = false;
        Assert.Equal(redPixel, DrawPixel());
    }

    [Fact]
    public void Clip_mask_cuts_off_an_element_that_moves_beyond_its_edge()
    {
        // the view reaches 50 units to each side of the screen's middle
        var view = AddBox(Screen, "view", new(100), red);
        view.Add<ClipMask>();
        var inner = AddBox(view, "inner", new(50), green);
        DrawInterface(); // paints the inner element before it moves

        // without the mask, the element would now reach from 35 to 85
        inner.Rect!.AnchoredPosition = new(60, 0);
        var picture = DrawInterface();
        Assert.Equal(redPixel, GetPixel(picture));
        Assert.Equal(greenPixel, GetPixel(picture, right: 48));
        Assert.Equal(blackPixel, GetPixel(picture, right: 60));
    }

    /// <summary>Gives an object a size and a graphic that counts how often it is painted.</summary>
    static PaintCountingGraphic AddPaintCounter(SceneObject parent, Vector2 size)
    {
        parent.Rect!.SizeDelta = size;
        return parent.Add<PaintCountingGraphic>(static graphic => graphic.Tint = red);
    }

    [Fact]
    public void Closed_page_stays_cached_until_several_other_pages_were_shown()
    {
        var (page, partsOfPage) = AddHiddenPage();
        var otherPages = Enumerable.Range(0, 3).Select(_ => AddHiddenPage().Page).ToList();

        // the second time, the page is still in the cache
        ShowAndClose(page);
        ShowAndClose(page);
        Assert.All(partsOfPage, static part => Assert.Equal(1, part.PaintCount));

        // the textures of the other pages need so much memory that those of this page are released
        otherPages.ForEach(ShowAndClose);
        ShowAndClose(page);
        Assert.All(partsOfPage, static part => Assert.Equal(2, part.PaintCount));
    }

    /// <summary>Adds a hidden page with six parts. Each part is as large as the screen, and has a texture of its own in the cache.</summary>
    (SceneObject Page, PaintCountingGraphic[] Parts) AddHiddenPage()
    {
        var page = new SceneObject("page", Screen);
        page.SetActive(false);

        var parts = new PaintCountingGraphic[6];
        for (var index = 0; index < parts.Length; index++)
        {
            var part = new SceneObject("part", page);
            part.Add<CachedUiLayer>();
            parts[index] = AddPaintCounter(part, size: new(1280, 720));
        }

        return (page, parts);
    }

    /// <summary>Draws a frame with the page, and one without it. The first one paints the page, unless its textures are still in the cache.</summary>
    void ShowAndClose(SceneObject page)
    {
        page.SetActive(true);
        StepWorld();
        DrawInterface();

        page.SetActive(false);
        StepWorld();
        DrawInterface();
    }

    /// <summary>Adds cards side by side. The first one is in the middle of its parent.</summary>
    static PaintCountingGraphic[] AddRowOfCards(SceneObject parent, int count, int distance)
    {
        var cards = new PaintCountingGraphic[count];
        for (var index = 0; index < count; index++)
        {
            var card = new SceneObject($"card {index}", parent);
            card.Add<CachedUiLayer>();
            card.Rect!.AnchoredPosition = new(index * distance, 0);
            cards[index] = AddPaintCounter(card, size: new(180));
        }

        return cards;
    }

    [Fact]
    public void Long_list_paints_only_cards_near_the_visible_area()
    {
        // the row of cards begins in the middle of the view, so that the second card is only half visible
        const int cardDistance = 200, cardsPerView = 2;
        var view = AddBox(Screen, "view", new(cardsPerView * cardDistance, 200));
        view.Add<ClipMask>();
        var row = new SceneObject("row", view);
        var cards = AddRowOfCards(row, count: 40, cardDistance);

        // the first frame paints the two visible cards, and perhaps the next ones
        DrawInterface();
        Assert.InRange(CountPaintedCards(), 2, 4);

        // the following frames also paint the cards that a single swipe can reach, which scrolls by up to three times the width of the view
        const int cardsInReach = 3 * cardsPerView;
        for (var frame = 0; frame < 10; frame++)
            DrawInterface();
        Assert.InRange(CountPaintedCards(), 2 + cardsInReach, 2 + cardsInReach + 1);

        // scrolls directly to card 30, whose middle is blue; the cards on the way must never be painted
        row.Rect!.AnchoredPosition = new(-30 * cardDistance, 0);
        Assert.Equal(bluePixel, DrawPixel());
        Assert.Equal(0, cards[15].PaintCount);

        int CountPaintedCards() => cards.Count(static card => card.PaintCount > 0);
    }

    [Fact]
    public void Pictures_removed_from_the_cache_look_the_same_when_shown_again()
    {
        // together, the pictures are several times as large as the cache
        const int pictureCount = 20;
        var folder = Directory.CreateTempSubdirectory().FullName;
        try
        {
            var pictures = new Picture[pictureCount];
            for (var number = 0; number < pictureCount; number++)
                pictures[number] = SaveAndLoadPicture(Path.Combine(folder, $"{number}.png"), GetColour(number));
            var image = new SceneObject("picture", Screen).Add<Image>();
            image.Rect.SizeDelta = new(200);

            // in the second round, the first pictures aren't in the cache any more
            for (var round = 0; round < 2; round++)
                for (var number = 0; number < pictureCount; number++)
                {
                    image.Picture = pictures[number];
                    StepWorld();
                    Assert.Equal(GetColour(number), DrawPixel());
                }
        }
        finally
        {
            Directory.Delete(folder, recursive: true);
        }

        static (byte R, byte G, byte B, byte A) GetColour(int number) => ((byte)(number * 12), 40, 200, 255);
    }

    /// <summary>Saves a large picture that has only one colour, and loads it from its file.</summary>
    static Picture SaveAndLoadPicture(string file, (byte R, byte G, byte B, byte A) colour)
    {
        const int size = 1024;
        byte[] pixel = [colour.R, colour.G, colour.B, colour.A];
        new Picture(size, size, [.. Enumerable.Repeat(pixel, size * size).SelectMany(static pixel => pixel)]).Save(file);
        return PictureFiles.Load(file)!;
    }

    [Fact]
    public void Translucent_cached_layer_updates_when_its_colour_or_size_changes()
    {
        // a half transparent green square over a red background
        AddBox(Screen, "below", new(1280, 720), red);
        var veil = AddBox(Screen, "veil", new(600), green with { A = 0.5f });
        veil.Add<CachedUiLayer>();
        var shape = veil.Get<BoxGraphic>()!;
        (byte, byte, byte, byte) halfRedHalfGreenPixel = (127, 128, 0, 255);
        Assert.Equal(halfRedHalfGreenPixel, DrawPixel());

        // a black square darkens the background to half of its brightness
        (byte, byte, byte, byte) darkenedRedPixel = (127, 0, 0, 255);
        shape.Tint = Colour.Black;
        Assert.Equal(darkenedRedPixel, DrawPixel());

        // makes the square smaller
        const int halfSize = 150;
        veil.Rect!.SizeDelta = new(2 * halfSize);
        Assert.Equal(darkenedRedPixel, DrawPixel(right: halfSize - 1));
        Assert.Equal(redPixel, DrawPixel(right: halfSize + 1));

        // makes it a disc, which doesn't cover the corners
        shape.Style = shape.Style with { CornerRadius = halfSize };
        Assert.Equal(darkenedRedPixel, DrawPixel());
        Assert.Equal(redPixel, DrawPixel(right: halfSize - 10, down: halfSize - 10));
    }

    [Fact]
    public void Unchanged_frame_repaints_nothing_and_allocates_no_memory()
    {
        const int cardCount = 60;
        AddCards(cardCount);

        // the first frames paint the cards, and allocate memory for them
        const int firstFrames = 5, measuredFrames = 100;
        var device = new QuadCounter();
        RunFrames(firstFrames);
        Assert.Equal(0, MeasureAllocatedBytes(() => RunFrames(measuredFrames)));

        // each frame draws each card as one quad
        const int allFrames = firstFrames + MemoryMeasurementCount * measuredFrames;
        Assert.Equal(cardCount * allFrames, device.QuadCount);

        void RunFrames(int count)
        {
            for (; count > 0; count--)
            {
                World.Step();
                World.Ui.Renderer.Draw(device);
                World.EndFrame();
            }
        }
    }

    /// <summary>Adds rows of ten cards, each with a text and with a texture of its own in the cache.</summary>
    void AddCards(int count)
    {
        const int cardsPerRow = 10, cardDistance = 90;
        for (var index = 0; index < count; index++)
        {
            var (row, column) = (index / cardsPerRow, index % cardsPerRow);
            var card = AddBox(Screen, $"card {index}", new(80, 80));
            card.Rect!.AnchoredPosition = new(column * cardDistance - 400, row * cardDistance - 200);
            card.Add<CachedUiLayer>();
            new SceneObject("name", card).Add<Text>(text => text.Content = $"Card {index}");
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
