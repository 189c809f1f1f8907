namespace Vantor.UI;

/// <summary>The page of a building's room. When it can't load, there is no other page to go back to in the room, so the player returns to the city.</summary>
public sealed class RoomPage : CustomUIPage
{
    protected override async Task LoadPage()
    {
        try
        {
            await base.LoadPage();
        }
        catch (Exception failure) when (failure is not OperationCanceledException)
        {
            Object.Get<BaseBuildingMenu>()!.CloseAndReturnCityScene();
            throw;
        }
    }
}
