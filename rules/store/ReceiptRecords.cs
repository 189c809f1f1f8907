namespace Vantor.Web;

/// <summary>Asks the server to check whether a receipt is valid.</summary>
public class GoogleReceiptRequest
{
    public string product_id = "";
    public GoogleOvReceipt receipt = new();
    public ExtraLogInfo? extraLogInfo;
}

public class GoogleOvReceipt
{
    /// <summary>The details of the purchase, as received from the platform.</summary>
    public string data = "";
}

public class ReceiptResponse
{
    public bool valid;

    /// <summary>True if this was only a test without real money.</summary>
    public bool test;
}
