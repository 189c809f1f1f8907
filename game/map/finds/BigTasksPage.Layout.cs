using Vantor.Notifications;
using Vantor.UI;

namespace Vantor.BigTasks;

partial class BigTasksPage
{
    const int Finds = 5, Tasks = 3;

    static readonly Vector2 taskSize = new(560, 98);

    static readonly TextStyle boardTextStyle = Theme.TextOnColour(22, Colour.FromHex("6B4526")) with { Wraps = false };

    public static UIPage Build(SceneObject parent)
    {
        var root = parent.Child("great finds").FillParent();
        var page = root.Add<UIPage>();
        root.Add<BigTasksPage>(tasksPage =>
        {
            tasksPage.BuildTabs(root);
            tasksPage.vault = VaultDoorView.Build(root);
            tasksPage.vault.Object.PinAt(new(0, 1), new(300), new(70, -62));
            var buttonRow = root.Row(null, Theme.SpacingM, name: "road").PinAt(Vector2.Zero, new(480, Big5ItemButton.Size), new(24, -8));
            tasksPage.doors = [.. Enumerable.Range(0, Finds).Select(_ => Big5ItemButton.Build(buttonRow))];
            tasksPage.BuildTasks(root);
            page.transitions = [root.AddStaggeredTransition()];
            page.onEnterPage.Add(tasksPage.Fill);
            page.onExitPage.Add(tasksPage.Close);
        });
        return page;
    }

    void BuildTabs(SceneObject parent)
    {
        collectionTabGroup = parent.Tabs([.. DataContainers.Get<SettingsMapGameplayPinsScriptable>().Data.EnabledBig5Pins
            .Select(static pin => (pin.id, HelperCore.GetLocalizedCollection(pin.trackingId)))]);
        collectionTabGroup.onAwake = false;
        collectionTabGroup.onSelectTabChange.Add(ChangeCollectionTab);
        foreach (var tab in collectionTabGroup.tabs)
            NotificationWithNumberTriggerComponent.AddTo<BigTasksTabNotificationTrigger>(tab, badge => badge.pinId = tab.id);
        collectionTabGroup.Object.PinAt(new(0, 1), new(530, 46), new(14, 0));
        levels = [.. collectionTabGroup.tabs.Select(static tab =>
        {
            PlaceInHalf(tab.tabTexts[^1], 1);
            return PlaceInHalf(tab.lockedTab!.Text("", Theme.Label with { Align = TextAlign.Centre, Wraps = false }), 0);
        })];

        static Text PlaceInHalf(Text text, float verticalAnchor)
        {
            text.Object.PinAt(new(0.5f, verticalAnchor), new(236, 22), new(0, verticalAnchor == 0 ? 4 : -2));
            return text;
        }
    }

    /// <summary>Places the card of the selected item. It is beside the vault while tasks fill the right half of the page, otherwise in that half.</summary>
    void PositionCard(bool isBesideVault)
    {
        card.Object.PinAt(isBesideVault ? new(0, 1) : Vector2.One, ItemCardFactory.CellSize, isBesideVault ? new(420, -138) : new(-207, -84));
        card.Object.LocalScale = new(isBesideVault ? 1 : 1.4f);
    }

    void BuildTasks(SceneObject parent)
    {
        var side = parent.Column(null, Theme.SpacingS, name: "tasks").PinAt(Vector2.One, new(taskSize.X, 436), new(-10, 2));
        itemName = side.Text("", boardTextStyle with { Size = 27 });
        itemName.Object.SetSize(height: 36);
        stateText = side.Text("", boardTextStyle with { Size = 18 });
        stateText.Object.SetSize(height: 24);
        units = [.. Enumerable.Range(0, Tasks).Select(_ => BigTaskUnit.Build(side, taskSize))];
        level = RequiredLevelCard.Build(parent, taskSize);
        level.Object.PinAt(Vector2.One, taskSize, new(-10, -322));
        card = parent.ItemCard();
        auctionButton = parent.ActionButton(ButtonStyle.Go, new LocalizedText(Texts.HubTasks, "take_me_there"), GoToAuction, 300, 64).PressOnEnter();
        auctionButton.Object.PinAt(Vector2.One, new(300, 64), new(-140, -330));
        collectionButton = parent.ActionButton(ButtonStyle.See, new LocalizedText(Texts.Map, "great_find_place"), GoToCollections, 300, 64).PressOnEnter();
        collectionButton.Object.PinAt(Vector2.One, new(300, 64), new(-140, -330));
    }
}
