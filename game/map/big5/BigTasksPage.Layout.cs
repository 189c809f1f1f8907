using Vantor.Notifications;
using Vantor.UI;

namespace Vantor.BigTasks;

partial class BigTasksPage
{
    const int ItemsPerCollection = 5, TaskCount = 3;

    /// <summary>The distance of the tasks, and of what replaces them, from the right edge of the page.</summary>
    const float RightMargin = 10;

    static readonly Vector2 taskSize = new(560, 98), tabTextSize = new(236, 22);

    static readonly TextStyle boardTextStyle = Theme.CreateTextOnColour(22, Colour.FromHex("6B4526")) with { Wraps = false };

    public static UIPage Build(SceneObject parent)
    {
        var root = parent.AddChild("great finds").FillParent();
        var page = root.Add<UIPage>();
        root.Add<BigTasksPage>(tasksPage =>
        {
            // the left half of the page
            tasksPage.BuildTabs(root);
            tasksPage.vaultDoor = VaultDoorView.Build(root);
            tasksPage.vaultDoor.PinAt(Anchor.TopLeft, size: new(300), offset: new(70, -62));
            tasksPage.BuildItemButtons(root);

            // the right half of the page
            tasksPage.BuildTasks(root);
            tasksPage.BuildCardAndButtons(root);

            page.transitions = [root.AddStaggeredTransition()];
            page.onEnterPage.Add(tasksPage.Fill);
            page.onExitPage.Add(tasksPage.Close);
        });
        return page;
    }

    void BuildItemButtons(SceneObject parent)
    {
        var row = parent.AddRow(spacing: Theme.SpacingM, name: "road")
            .PinAt(Anchor.BottomLeft, size: new(480, Big5CollectionItemButton.ButtonSize), offset: new(24, -8));
        itemButtons = [.. Enumerable.Range(0, ItemsPerCollection).Select(_ => Big5CollectionItemButton.Build(row))];
    }

    /// <summary>Builds a tab for each collection. It has a badge, and shows the required level while it is locked.</summary>
    void BuildTabs(SceneObject parent)
    {
        var collections = GameData.MapPinSettings.EnabledBig5Pins.Select(static pin => (Id: pin.id, Text: pin.GetCollectionName()));
        collectionTabGroup = parent.AddTabs([.. collections]);
        collectionTabGroup.PinAt(Anchor.TopLeft, size: new(530, 46), offset: new(14, 0));
        foreach (var tab in collectionTabGroup.tabs)
            NotificationWithNumberTriggerComponent.AddToButton<BigTasksTabNotificationTrigger>(tab, badge => badge.pinId = tab.id);
        requiredLevelTexts = [.. collectionTabGroup.tabs.Select(AddRequiredLevelText)];

        // selects no tab yet, because the page selects one each time it opens
        collectionTabGroup.onAwake = false;
        collectionTabGroup.onSelectTabChange.Add(ChangeCollectionTab);
    }

    /// <summary>Adds a text for the required level to the locked state of a tab. Moves the collection's name up to make room for it.</summary>
    static Text AddRequiredLevelText(Tab tab)
    {
        var lockedTabName = tab.tabTexts[^1];
        lockedTabName.PinAt(Anchor.Top, size: tabTextSize, offset: new(0, -2));

        var levelText = tab.lockedTab!.AddEmptyText(Theme.Label with { Align = TextAlign.Centre, Wraps = false });
        levelText.PinAt(Anchor.Bottom, size: tabTextSize, offset: new(0, 4));
        return levelText;
    }

    /// <summary>Places the card of the selected item: beside the vault if the right half of the page shows tasks, otherwise in the right half.</summary>
    void PlaceItemCard(bool isBesideVault)
    {
        World.Tweens.Kill(itemCard.Object);
        if (isBesideVault)
            itemCard.PinAt(Anchor.TopLeft, size: ItemCardFactory.SmallCardSize, offset: new(420, -138));
        else
            itemCard.PinAt(Anchor.TopRight, size: ItemCardFactory.SmallCardSize, offset: new(-207, -84));
        itemCard.Object.LocalScale = new(isBesideVault ? 1 : 1.4f);
    }

    /// <summary>Builds the selected item's name, the text about its state, and its tasks. They are below each other.</summary>
    void BuildTasks(SceneObject parent)
    {
        const float height = 436;
        var column = parent.AddColumn(spacing: Theme.SpacingS, name: "tasks");
        column.PinAt(Anchor.TopRight, size: new(taskSize.X, height), offset: new(-RightMargin, 2));
        itemNameText = column.AddEmptyText(boardTextStyle with { FontSize = 27 });
        itemNameText.Object.SetSize(height: 36);
        itemStateText = column.AddEmptyText(boardTextStyle with { FontSize = 18 });
        itemStateText.Object.SetSize(height: 24);
        taskRows = [.. Enumerable.Range(0, TaskCount).Select(_ => BigTaskUnit.Build(column, taskSize))];
    }

    /// <summary>Builds what takes the place of the tasks when these are done: the item's card, and below it the required level or one of two buttons.</summary>
    void BuildCardAndButtons(SceneObject parent)
    {
        requiredLevelCard = RequiredLevelCard.Build(parent, taskSize);
        requiredLevelCard.PinAt(Anchor.TopRight, size: taskSize, offset: new(-RightMargin, -322));
        itemCard = parent.AddItemCard();
        auctionButton = AddLargeButton(parent, ButtonStyle.Accent, new(TextTables.HubTasks, "take_me_there"), GoToAuction);
        collectionButton = AddLargeButton(parent, ButtonStyle.Navigation, new(TextTables.Map, "great_find_place"), GoToCollections);
    }

    static ButtonUI AddLargeButton(SceneObject parent, ButtonStyle style, LocalizedText text, Action action)
    {
        // the button is in the middle below the card
        const float width = 300, height = 64, distanceFromTop = 330;
        var distanceFromRight = RightMargin + (taskSize.X - width) / 2;
        var button = parent.AddActionButton(style, text, action, width, height).PressOnEnterKey();
        button.PinAt(Anchor.TopRight, size: new(width, height), offset: new(-distanceFromRight, -distanceFromTop));
        return button;
    }
}
