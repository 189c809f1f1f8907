namespace Vantor.UI;

/// <summary>The page in a building's 3D room. If it can't be loaded, the player returns to the city, because the room has no other page.</summary>
public sealed class RoomPage : CustomUIPage
{
    /// <summary>Loads the page. If this fails, takes the player back to the city, because the room has no other page.</summary>
    protected override async Task LoadPage()
    {
        try
        {
            await base.LoadPage();
        }
        catch (Exception failure) when (failure is not OperationCanceledException)
        {
            var menu = Object.Get<BaseBuildingMenu>()!;
            menu.CloseAndReturnCityScene();
            throw;
        }
    }
}
