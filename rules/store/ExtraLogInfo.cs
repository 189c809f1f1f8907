namespace Vantor;

/// <summary>Information about the player and the device that is sent with a purchase.</summary>
public class ExtraLogInfo
{
    public string app_version = "";
    public string store_vendor_id = "";
    public string kd_user_id = "";
    public string kd_session_id = "";
    public string gaid = "";
}
