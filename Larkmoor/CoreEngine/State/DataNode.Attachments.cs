namespace Larkmoor.State;

// Attachments: named objects that are saved under the model's path although the model itself may be design data.
public partial class DataNode
{
    private const int Unknown = -1;

    /// <summary>The state of the storage in which the attachments were last looked up.</summary>
    private int attachedVersion = Unknown;

    /// <summary>Where attachments are kept; set when the model is handed out.</summary>
    public DynamicAttachmentsStorageModel? DynamicAttachmentsStorage
    {
        private get;
        set => (field, attachedVersion) = (value, Unknown);
    }

    /// <summary>This model's attachments, or none. They belong to its path: all copies of a model share them.</summary>
    public GenericDataContainer<object>? AttachedDynamicData
    {
        get
        {
            if (DynamicAttachmentsStorage is not { } storage) return null;
            if (attachedVersion == storage.Version) return field;
            attachedVersion = storage.Version;
            return field = storage.GetAttachmentForModel(this);
        }
    }

    /// <summary>Attaches an object, unless one of that name is there.</summary>
    public void AddDynamicModel(string dataTypeName, object data)
    {
        DynamicAttachmentsStorage?.AddAttachmentToModel(this).Data.TryAdd(dataTypeName, data);
    }

    public T? GetDynamicModelData<T>(string dataTypeName) where T : class => AttachedDynamicData?.Get(dataTypeName) as T;

    /// <summary>The attached object; made and attached when there is none, or one of another type. None for a model that was not handed out.</summary>
    public T? GetSafeDynamicModelData<T>(string dataTypeName, Func<T?>? allocator) where T : class
    {
        if (DynamicAttachmentsStorage is null) return null;
        if (GetDynamicModelData<T>(dataTypeName) is { } known) return known;
        if ((allocator?.Invoke() ?? allocator?.Invoke()) is not { } made) return null;  // what cannot be made now may be at the second try
        RemoveDynamicModelData(dataTypeName);
        AddDynamicModel(dataTypeName, made);
        return made;
    }

    public void RemoveDynamicModelData(string dataTypeName)
    {
        if (AttachedDynamicData is not { } attached) return;
        attached.Remove(dataTypeName);
        if (attached.Data.Count == 0) DynamicAttachmentsStorage!.RemoveAttachmentFromModel(this);
    }

    /// <summary>The running timer that was linked under this name; a link whose timer is gone goes, too.</summary>
    public virtual Timer? GetLinkedTimer(string timerName)
    {
        if (GetDynamicModelData<TimerLinkData>(TimerLinkData.DataTypeName + timerName) is not { } link) return null;
        var timer = TimersController.Instance.GetTimer(link.TimerName);
        if (timer is null) RemoveLinkedTimer(timerName);
        return timer;
    }

    public virtual void AddLinkedTimer(TimerLinkData? tld)
    {
        if (tld is null || GetLinkedTimer(tld.TimerName) is not null) return;
        AddDynamicModel(TimerLinkData.DataTypeName + tld.TimerName, tld);
        TimersController.Instance.GetTimer(tld.TimerName)?.LinkWithModel(this);
    }

    public virtual void RemoveLinkedTimer(string timerName) => RemoveDynamicModelData(TimerLinkData.DataTypeName + timerName);
}
