namespace Vantor.Events.Store;

public record OnStoreBuySuccessPopupClosed : GameEvent;
