namespace Vantor.NetworthViews;

/// <summary>The net worth in the top bar leads to its page. That lies over the town: in a room the plate only shows the sum.</summary>
sealed class WorthLeadsOn : IOnWorth
{
    public void AddTo(SceneObject worth)
    {
        if (worth.GetInParents<ScenePages>() is { isRoom: true })
            return;
        worth.Add<Button>().Springy().Heard().Clicked.Add(static () =>
        {
            if (Containers.Get<RuntimePagesScriptable>().Data is { HasPopupOpen: false, currentPage: CityPages.Main or "IN_GAMEPLAY_MAP" })
                NetworthMenu.Open();
        });
        RankingButton.Build(worth);
    }
}
