using Vantor.Notifications;
using Vantor.UI;

namespace Vantor.BigTasks;

partial class BigTasksPage
{
    const int ItemsPerCollection = 5, TaskCount = 3;

    static readonly Vector2 taskSize = new(560, 98);

    static readonly TextStyle boardTextStyle = Theme.CreateTextOnColour(22, Colour.FromHex("6B4526")) with { Wraps = false };

    public static UIPage Build(SceneObject parent)
    {
        var root = parent.AddChild("great finds").FillParent();
        var page = root.Add<UIPage>();
        root.Add<BigTasksPage>(tasksPage =>
        {
            tasksPage.BuildTabs(root);
            tasksPage.vaultDoor = VaultDoorView.Build(root);
            tasksPage.vaultDoor.PinAt(Anchor.TopLeft, size: new(300), offset: new(70, -62));
            var buttonRow = root.AddRow(spacing: Theme.SpacingM, name: "road")
                .PinAt(Anchor.BottomLeft, new(480, Big5CollectionItemButton.ButtonSize), new(24, -8));
            tasksPage.itemButtons = [.. Enumerable.Range(0, ItemsPerCollection).Select(_ => Big5CollectionItemButton.Build(buttonRow))];
            tasksPage.BuildTasks(root);
            page.transitions = [root.AddStaggeredTransition()];
            page.onEnterPage.Add(tasksPage.Fill);
            page.onExitPage.Add(tasksPage.Close);
        });
        return page;
    }

    void BuildTabs(SceneObject parent)
    {
        collectionTabGroup = parent.AddTabs([.. GameData.MapPinSettings.EnabledBig5Pins
            .Select(static pin => (pin.id, HelperCore.GetLocalizedCollection(pin.trackingId)))]);
        collectionTabGroup.onAwake = false;
        collectionTabGroup.onSelectTabChange.Add(ChangeCollectionTab);
        foreach (var tab in collectionTabGroup.tabs)
            NotificationWithNumberTriggerComponent.AddToButton<BigTasksTabNotificationTrigger>(tab, badge => badge.pinId = tab.id);
        collectionTabGroup.PinAt(Anchor.TopLeft, size: new(530, 46), offset: new(14, 0));
        requiredLevelTexts = [.. collectionTabGroup.tabs.Select(static tab =>
        {
            PlaceInHalf(tab.tabTexts[^1], 1);
            return PlaceInHalf(tab.lockedTab!.AddEmptyText(Theme.Label with { Align = TextAlign.Centre, Wraps = false }), 0);
        })];

        static Text PlaceInHalf(Text text, float verticalAnchor)
        {
            text.PinAt(new(0.5f, verticalAnchor), size: new(236, 22), offset: new(0, verticalAnchor == 0 ? 4 : -2));
            return text;
        }
    }

    /// <summary>Places the card of the selected item: beside the vault if the right half of the page shows tasks, otherwise in the right half.</summary>
    void PlaceItemCard(bool isBesideVault)
    {
        itemCard.PinAt(isBesideVault ? new(0, 1) : Vector2.One, size: ItemCardFactory.SmallCardSize, offset: isBesideVault ? new(420, -138) : new(-207, -84));
        itemCard.Object.LocalScale = new(isBesideVault ? 1 : 1.4f);
    }

    void BuildTasks(SceneObject parent)
    {
        var side = parent.AddColumn(spacing: Theme.SpacingS, name: "tasks").PinAt(Anchor.TopRight, size: new(taskSize.X, 436), offset: new(-10, 2));
        itemNameText = side.AddEmptyText(boardTextStyle with { FontSize = 27 });
        itemNameText.Object.SetSize(height: 36);
        itemStateText = side.AddEmptyText(boardTextStyle with { FontSize = 18 });
        itemStateText.Object.SetSize(height: 24);
        taskRows = [.. Enumerable.Range(0, TaskCount).Select(_ => BigTaskUnit.Build(side, taskSize))];
        level = RequiredLevelCard.Build(parent, taskSize);
        level.PinAt(Anchor.TopRight, size: taskSize, offset: new(-10, -322));
        itemCard = parent.AddItemCard();
        auctionButton = parent.AddActionButton(ButtonStyle.Accent,
            new LocalizedText(TextTables.HubTasks, "take_me_there"), GoToAuction, 300, 64).PressOnEnterKey();
        auctionButton.PinAt(Anchor.TopRight, size: new(300, 64), offset: new(-140, -330));
        collectionButton = parent.AddActionButton(ButtonStyle.Navigation,
            new LocalizedText(TextTables.Map, "great_find_place"), GoToCollections, 300, 64).PressOnEnterKey();
        collectionButton.PinAt(Anchor.TopRight, size: new(300, 64), offset: new(-140, -330));
    }
}
