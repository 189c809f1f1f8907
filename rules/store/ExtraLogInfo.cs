namespace Vantor;

/// <summary>What a store wants to know of whom a purchase belongs to.</summary>
public class ExtraLogInfo
{
    public string app_version = "";
    public string store_vendor_id = "";
    public string kd_user_id = "";
    public string kd_session_id = "";
    public string gaid = "";
}
